// Swung sevens: every second beat comes late.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"

=== NoMusic ===
~ setDialogueType("Active")
Zir: The lift limps today.
Farmer: That's me with a boot off.
-> END

=== OnMusic ===
Zir: Long, short, long, short. Press on the seventh.
-> END

=== FirstMissCompletely ===
Zir: Walk along with it. From six to seven is a short step.
-> END

=== FirstHitPerfect ===
Farmer_happy: You've done this before.
-> END

=== Phase1_1Hit ===
Farmer_happy: There goes the boot.
-> END

=== Phase1_2Hit ===
Zir: Once more! He's still hopping.
-> END

=== Interlude1 ===
Zir: Now he sets off a beat later: short, long, short, long.
Farmer: Looking for the boot.
-> END

=== Interlude2 ===
Farmer: Found it. Wrong foot.
Zir: That will do for a lift.
-> END

=== Interlude2NoMisses ===
Farmer_happy: Like dancing, only muddier.
-> END
