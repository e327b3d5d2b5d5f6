// The alarm clock tests reflexes, before the first evening. The beeps go on while it talks.
// A word in this colour lights up with each beep: "color=\#5A2FA6".

VAR type = "Active"

=== Intro ===
Zuda_happy: Good morning! Or whatever it is out there.
Zuda: I wake people. You are up already. That saves time.
Zuda: So we only test the reflexes. First question.
-> END

=== TapSelected ===
Zuda_happy: The space bar sends its regards.
-> END

=== SlamSelected ===
Zuda_missed: They felt that two floors down.
Zuda: It counts just the same.
-> END

=== TapSelectedEnd ===
Zuda: Now your eye.
-> END

=== Visual ===
Zuda: Every beep has a <color=\#5A2FA6>light</color>. One of the two oversleeps.
Zuda: Left and right will move the lights.
Zuda: Stop when light and beep come together.
Zuda: Can't hear me? Just press.
-> END

=== VisualEnd ===
Zuda_happy: Good. Your eye may sit down.
-> END

=== Input ===
Zuda: Now your hand. I count to eight and <color=\#5A2FA6>ring</color> on seven.
Zuda: Press on seven, too. Not me, please. The button.
Zuda: You can shut your eyes. I never look either.
-> END

=== Consistent ===
Zuda_happy: I'll set your button by that.
Zuda: Off you go. They ordered help in March.
-> END

=== ConsistentS ===
Zuda_prehit: Ten times the same! Are you a clock?
Zuda_happy: I know one who is looking for somebody.
-> END

=== Inconsistent1 ===
Zuda_barely: Somebody pressed snooze. Several times.
Zuda: Listen first. Then press with the ring, not after it.
-> END

=== SteadyLate ===
Zuda_barely: Ten times after me. Most mornings start like that.
Zuda: Count with me. Five, six, and press.
-> END

=== SteadyEarly ===
Zuda_barely: Ten times before me. Do you want my job?
Zuda: Count with me. Five, six, and press.
-> END

=== Inconsistent3 ===
Zuda: Never mind. I run two minutes late myself.
Zuda_happy: We'll take the usual values. You can come back any time.
-> END

// The old test, which listens with a microphone

=== Start ===
Zuda: I beep. Then you slam the space bar.
Zuda_barely: Loud enough for the microphone. Sorry in advance.
-> END
