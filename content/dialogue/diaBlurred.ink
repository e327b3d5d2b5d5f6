// The morning round of a ward in which everybody is well.

EXTERNAL wait(seconds)

VAR type = "Passive"

// Bars 1 to 9: 18 s.
=== round ===
Zir_happy: Morning round! Any complaints?
~ wait(0.9)
Farmer_happy: None. I've seldom had so many legs.
~ wait(0.9)
Samurai: Splendid.
~ wait(0.9)
MrsRizodovoz: You'll write "very well", for both of us.
~ wait(0.9)
Zir_happy: Me too, then!
-> END

// Bars 26 to 47: Zir's own log cannot keep it to itself. Each page has four bars, 8 s, and the last one six.
=== log_vase ===
BookDiary: "Tuesday. The Farmer has hidden one foot in a vase."
~ wait(1)
Farmer_barely: It was thirsty.
-> END

=== log_sneeze ===
BookDiary: "The Samurai has held a sneeze since breakfast."
~ wait(1)
Samurai: Dust.
-> END

=== log_zir ===
BookDiary: "Me: fine. Me: fine. Me: see other side."
~ wait(1)
Zir_missed: That's private!
-> END

=== log_bell ===
BookDiary: "Tested the bell. It works. Nobody rings."
~ wait(1)
MrsRizodovoz: You'll not have an inch off us. It all lands on you.
-> END

=== log_left ===
Miner: The Hand's our pit prop. You don't burn that.
~ wait(0.5)
Zir_barely: I'm not fine. I can see my own ears.
~ wait(0.5)
Zir_prehit: There! Who's next?
-> END
