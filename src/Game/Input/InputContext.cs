namespace Zomvara;

/// <summary>
/// What the scene uses the players' devices for at the moment. The same button means one thing in play and another in a menu.
/// </summary>
/// <param name="mousePresses">A click is a press of the player on that side of the keyboard.</param>
/// <param name="padPresses">On pads the buttons for play press; otherwise it is the one that selects in menus.</param>
/// <param name="padPauses">On pads the button that pauses the game cancels; otherwise it is the one that goes back in menus.</param>
/// <param name="hasShortcuts">Some letters are shortcuts of the scene and never press.</param>
/// <param name="seatsPlayers">Two players take their devices now, and each may take another one than before.</param>
public readonly record struct InputContext(
    bool mousePresses = false,
    bool padPresses = false,
    bool padPauses = false,
    bool hasShortcuts = false,
    bool seatsPlayers = false
);
