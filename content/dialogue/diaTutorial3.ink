// One press serves two rows. The chart plays on under both talks.

VAR type = "Passive"

=== Tutorial0 ===
Zir: Two beds, and you have one button.
Farmer: Two cows, one bucket.
Zir: When both arrive together, one press does both.
-> END

=== Tutorial1 ===
Zir: Watch the frames, not the beds.
Farmer_happy: Nobody kicked.
Zir_happy: Off to the museum!
-> END
