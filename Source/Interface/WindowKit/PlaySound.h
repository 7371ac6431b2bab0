#pragma once

void PlaySound(const wchar_t* name); // once; null: none
