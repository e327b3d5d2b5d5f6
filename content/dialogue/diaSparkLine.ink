// A welder is asked to do a party. The song doesn't wait: 15 s, 15 s and 14 s.

EXTERNAL wait(seconds)

VAR type = "Passive"

// Bars 1 to 16.
=== asked ===
Zir_happy: You're good with your hands. Would you do the party?
~ wait(0.5)
Sophia_happy: HA! What's it made of?
~ wait(0.5)
Zir: Balloons, mostly.
~ wait(0.5)
Sophia: And the rest?
~ wait(0.5)
Canary: Cake.
~ wait(0.5)
Sophia: I can do cake.
-> END

// Bars 17 to 32.
=== torch ===
Sophia: I've brought the small torch.
~ wait(0.5)
Zir_barely: It's as long as my arm.
~ wait(0.5)
Sophia_happy: HA! It's for doing earrings!
~ wait(0.5)
Zir_barely: And if you put it down?
~ wait(0.5)
Sophia: It's when I laugh. It goes off.
-> END

// Bars 33 to 47. Then she bursts.
=== notLaughing ===
Zir: Then don't laugh. Just until the cake.
~ wait(0.5)
Sophia: I'm not laughing.
~ wait(0.5)
Canary: She's not laughing.
~ wait(0.5)
Zir_happy: Lovely. Could you hold this balloon?
~ wait(0.5)
Sophia_barely: Hm. Hm-hm.
-> END
