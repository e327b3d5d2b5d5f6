// The counter leaves with the cups. What is said when it has got away: three tips, then company.

VAR type = "Passive"

=== GameOver_WithDeaths_1 ===
Barista_missed: That was the good set.
Zir: Get, set, catch. Three even steps.
-> END

=== GameOver_WithDeaths_2 ===
HoodieBoy: I can do mine if you do the.
Zir: His cups come between hers. Hear it as one long row.
-> END

=== GameOver_WithDeaths_3 ===
Barista: The slow ones aren't late. They're slow.
Zir: Wait for the clink, not for the cup.
-> END

=== GameOver_WithDeaths_4 ===
Barista: There's always another tray.
-> END

=== GameOver_WithDeaths_5 ===
HoodieBoy: There's a kinder button, it's in the.
Barista: Settings, Comfort. Sit down first. That's a chair.
-> END

=== GameOver_WithDeaths_10 ===
Rodney_happy: Doctor caught one!
-> END

=== GameOver_WithDeaths_12 ===
Barista: You've met all ninety now. They like you.
-> END

=== GameOver_WithDeaths_Max_Random_1 ===
Barista: I've swept. Mind the damp bit.
-> END

=== GameOver_WithDeaths_Max_Random_2 ===
HoodieBoy_happy: It did sound really.
-> END

// While she runs.
=== GameOver_AfterBar_94_WithDeaths_1 ===
Barista_missed: Lace. It was my lace.
Zir: She runs. The beat walks.
-> END

=== GameOver_AfterBar_94_WithDeaths_2 ===
Politician: I held the door. I should like that noted.
-> END

=== GameOver_AfterBar_94_WithDeaths_Max_Random_1 ===
Barista: It's a fast counter, for its age.
-> END

=== GameOver_AfterBar_94_WithDeaths_Max_Random_2 ===
HoodieBoy_barely: We were so.
-> END

=== GameOver_AfterBar_94_WithDeaths_Max_Random_3 ===
Farmer: It went past me. It didn't say anything.
-> END
