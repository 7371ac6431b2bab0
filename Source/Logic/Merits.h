#pragma once

// The achievements that the story itself grants: for playing the main story and the bonus chapter to their ends, and
// for doing so without help. The story driver tells when a part begins and ends; a part is a word of SLogicStep::EPart.
namespace Merits {

enum EMerit : int // ids of achievements
{
    NoPuzzleSkipped = 3,
    NoHogHint = 5,
    MainStoryPlayed = 10,
    BonusChapterPlayed = 11,
    Expert = 15,
    NothingSkipped = 16,
    NoHint = 17,
    QuickFinder = 18 // a hidden-object list in little time; CChallenge grants it
};

void BeginPart(int part);        // no help has been taken yet
void NoteHelp(EMerit forfeited); // the player takes the help that this merit forbids
void EndPart(int part);
void EndChanceOfHelp(EMerit merit); // the last puzzle or hidden-object scene of the part being played is over
void WatchDifficulty();             // while the story is played: an expert must stay one

}
