// The morning round of a ward in which everybody is well.

VAR type = "Passive"

// Bars 1 to 9: 18 s.
=== round ===
Zir_happy: Morning round! Any complaints?
Farmer_happy: None. I've seldom had so many legs.
Samurai: Splendid.
MrsRizodovoz: You'll write "very well", for both of us.
Zir_happy: Me too, then!
-> END

// Bars 26 to 47: 45 s. Zir's own log cannot keep it to itself.
=== log ===
BookDiary: "Tuesday. The Farmer has hidden one foot in a vase."
Farmer_barely: It was thirsty.
BookDiary: "The Samurai has held a sneeze since breakfast."
Samurai: Dust.
BookDiary: "Me: fine. Me: fine. Me: see other side."
Zir_missed: That's private!
BookDiary: "They know where the metres go. So nobody rings."
MrsRizodovoz: You'll not have another inch off us.
Miner: You don't burn the pit props to keep warm.
Zir_barely: I'm not fine. I'm two centimetres to the left.
Zir_prehit: There! Who's next?
-> END
