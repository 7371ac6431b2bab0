#include "Tavo/Sound/MediaReader.h"

namespace kvtgame {

struct CMediaReader::SFile
{};

CMediaReader::CMediaReader() = default;
CMediaReader::~CMediaReader() = default;

}
