// Lucky bats, with no charm left but the ball. Three talks, in songs that don't wait.

VAR type = "Passive"

// Bars 71 to 99: 26 s.
=== cups ===
Barista: You need practice. I need fewer cups.
LuckyBaseball: Never bat crockery.
Barista: Is that a rule?
LuckyBaseball_barely: It is now.
Barista: They're chipped. It's a kindness.
Samurai: Next.
-> END

// Bars 133 to 160: 25 s.
=== last_ball ===
LuckyBaseball: That's the cups. Now there's only the ball.
Rivar: What happens when you hit it?
LuckyBaseball_barely: Then I've had it. All of it. My luck.
Miner: It's not coal, lad. There's no last bucket.
Samurai: Swing.
LuckyBaseball_prehit: Somebody tell me when it comes down.
-> END

// Bars 199 to 222: 22 s. The leaves turn.
=== autumn ===
Zir: It's still up.
Farmer: That's the barley in.
LuckyBaseball: I've had no luck since July. I've been swimming.
Barista: You want a scarf.
Zir_prehit: Here it comes!
-> END
