// The top floor. Your tune is every song that you took on.

INCLUDE ZVFunctions.ink
VAR type = "Passive"

// Your own seven was perfect.
=== not_counted ===
SamuraiGirl: That was exactly on seven.
SamuraiGirl_barely: It still says six.
~ playSound("sndElevatorDing", 1)
MrRizodovoz: Top floor. Everybody.
-> END

=== lift ===
Zir_happy: Eleven people, one lift, four trips!
Girl: Give us our tunes back! One each!
-> END

// Zadi has never had the end of a sentence.
=== catch_early ===
HoodieBoy_prehit: I hadn't even got my other.
-> END

=== catch_perfect ===
HoodieBoy_happy: Got you. Don't look at the.
-> END

=== catch_late ===
HoodieBoy_barely: Got your sleeve, that's nearly a.
-> END

=== ending ===
HoodieBoy: And that's the end.
-> END

=== lunch ===
Farmer: Is that lunch?
-> END

=== GameOver_Montage_WithDeaths_1 ===
Zir: You know them all. Listen for whose it is.
-> END

=== GameOver_Montage_WithDeaths_2 ===
Zir: Boxes: press on seven. A wave: press where it lands.
-> END

=== GameOver_Montage_WithDeaths_3 ===
Zir: When it changes, breathe out and wait one beat.
-> END

=== GameOver_Montage_WithDeaths_4 ===
SamuraiGirl: I'm still here. I've got a chapter left.
-> END

=== GameOver_Montage_WithDeaths_Max ===
SamuraiGirl: Chapter twenty. "The Hand sat up and tried again."
-> END

=== GameOver_Montage2_WithDeaths_1 ===
Zir: It's the same songs. They're going home, last one first.
-> END

=== GameOver_Montage2_WithDeaths_2 ===
Vuzuz: When a row is done, let go of it. They have hands.
-> END

=== GameOver_Montage2_WithDeaths_3 ===
Girl: Don't press MINE! I've got mine!
Zir: Only press what's still yours.
-> END

=== GameOver_Montage2_WithDeaths_4 ===
Barista: We've brought sandwiches. We're not in a hurry.
-> END

=== GameOver_Montage2_WithDeaths_5 ===
MrRizodovoz: The lift is full. Nobody is going down.
-> END

=== GameOver_Montage2_WithDeaths_Max ===
Rodney: Doctor says that one was warmer.
-> END

=== GameOver_Montage2_AfterBar_213_WithDeaths_1 ===
HoodieBoy_happy: I've got you, just go on from the.
-> END

=== GameOver_Montage2_AfterBar_213_WithDeaths_2 ===
Athlete: Never count the ones that are gone.
-> END

=== GameOver_Montage2_AfterBar_213_WithDeaths_3 ===
Miner: You can see daylight from here. I'd know.
-> END

=== GameOver_Montage2_AfterBar_213_WithDeaths_Max ===
Boy: Again?
-> END

// Nobody can fail here any more, but the count of the bars ends with it.
=== GameOver_Montage2_AfterBar_289_WithDeaths_1 ===
Vuzuz: Stay where you are. We are coming.
-> END

=== GameOver_Montage2_AfterBar_289_WithDeaths_2 ===
-> GameOver_Montage2_AfterBar_289_WithDeaths_1

=== GameOver_Montage2_AfterBar_289_WithDeaths_Max ===
-> GameOver_Montage2_AfterBar_289_WithDeaths_1
