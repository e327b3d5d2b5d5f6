// Oneshots for shows, with a turn for each player.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"

=== NoMusic ===
~ setDialogueType("Active")
Zir_prehit: Quickly! The counter is leaving!
Farmer: Like a gate. Swings, then bangs.
-> END

=== OnMusic ===
[1P] Zir: One knock. Two beats later, press.
[2P] Zir: Two beats after the knock, press. One goes first.
-> END

=== Nurse ===
Zir: She says "get" and "set". You are "go".
-> END

=== FirstHitPerfect ===
Farmer_happy: Bang. Just like that.
-> END

=== FirstMiss ===
Farmer_barely: You caught my thumb in it.
Zir: Get, set, press. Three even steps.
-> END

=== FirstMissAfterMissCompletely ===
Zir: Nearly! Say it with her: get, set, press.
-> END

=== FirstMissCompletely ===
Farmer: It swung shut on its own.
Zir: You do the clapping. Listen for "get", "set".
-> END

=== Phase1_1Hit ===
Zir_happy: There it is!
-> END

=== Phase1_2Hit ===
Farmer: And shut.
-> END

=== Phase1_3Hit ===
Farmer: And shut.
-> END

=== Phase1_4Hit ===
Farmer_barely: Who keeps opening it?
-> END

=== Phase1_5Hit ===
Zir: One more!
-> END

=== Interlude2 ===
Farmer: It shuts. Mostly.
Zir: That will do! Run!
-> END

=== Interlude2NoMisses ===
Farmer_happy: Not a draught.
Zir_happy: Perfect! Run!
-> END
