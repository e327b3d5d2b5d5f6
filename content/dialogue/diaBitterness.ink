// The café is locked, and two people who love you say no. Three against two goes "nice cup of tea".

VAR type = "Passive"

// Bars 92 to 96: 6 s. Six notes have come from inside.
=== six ===
HoodieBoy_barely: And that's where it always.
Barista: Hold the window.
-> END

=== GameOver_WithDeaths_1 ===
Barista: The sign does say.
Zir: Both at once goes "nice cup of tea". Press each word.
-> END

=== GameOver_WithDeaths_2 ===
HoodieBoy_barely: You don't have to, we can just.
Zir: He wants two, she wants three. The first is for both.
-> END

=== GameOver_WithDeaths_3 ===
Barista: That's your bed that's getting longer, you know.
Zir: It's only the window that backs away. The beat stays.
-> END

=== GameOver_WithDeaths_4 ===
HoodieBoy: The key's on the inside of the.
-> END

=== GameOver_WithDeaths_5 ===
Barista: I've put a biscuit through the letter box.
-> END

=== GameOver_WithDeaths_6 ===
HoodieBoy_barely: We did get to five again, so that's.
-> END

=== GameOver_WithDeaths_Max ===
Barista: Still out there? Take the blanket. It's yours.
-> END

// Now they hold the window still.
=== GameOver_AfterBar_97_WithDeaths_1 ===
Barista: We've got the window. You do the rest.
Zir: It's still "nice cup of tea". It's only a bigger pot.
-> END

=== GameOver_AfterBar_97_WithDeaths_2 ===
HoodieBoy_happy: That was nearly the whole.
-> END

=== GameOver_AfterBar_97_WithDeaths_3 ===
Barista: Further than we got.
-> END

=== GameOver_AfterBar_97_WithDeaths_4 ===
HoodieBoy: My arms are fine, I can hold this for.
-> END

=== GameOver_AfterBar_97_WithDeaths_5 ===
Barista: There's tea. It's for people who come in.
-> END

=== GameOver_AfterBar_97_WithDeaths_Max ===
Barista: Same again?
-> END
