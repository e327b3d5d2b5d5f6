// The Watchman again, and his dream, the Fox, who apologises for all that he does to the picture. The song doesn't wait.

VAR type = "Passive"

// Bars 20 to 23: 6 s.
=== Interlude ===
SamuraiBossAlt: I've wound it back a little. Is that a nuisance?
SamuraiBoss_missed: [shout]YES! Sorry.
-> END

// The fifth time.
=== InterludeAlt ===
SamuraiBossAlt_happy: It's you again. I've kept your place.
SamuraiBoss_missed: [shout]HE'S FOLDED THE CORNER! Sorry.
-> END

// From beat 4 of bar 33 to bar 40: 11 s. Then come bars of seven beats.
=== Interlude2 ===
SamuraiBossAlt: I've taken the eighth beat. I needed somewhere to sit.
SamuraiBoss_barely: That's where I breathe.
Zir_prehit: So it's seven, and straight back to one!
-> END

// Bars 66 to 69: 4.5 s.
=== Interlude3 ===
SamuraiBossAlt: One last thing. I've moved your beat. Do you mind?
-> END

=== Perfect ===
SamuraiBoss_happy: [slow]Zzz. Sorry.
SamuraiBossAlt_happy: Not one slip. I'll tell him in the morning, quietly.
-> END

=== GameOver0 ===
SamuraiBossAlt: I only move the picture. The beat's where you left it.
Zir: Look at your button, not at him.
-> END

=== GameOver1 ===
SamuraiBoss_barely: There's no air in it.
Zir: Say "seven one" in one breath.
-> END

=== GameOverClose ===
SamuraiBossAlt: He'd nearly gone. I'd got one paw in.
Zir: It's still the same seven. Press, and straight back to one.
-> END
