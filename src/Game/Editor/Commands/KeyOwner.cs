namespace Zomvara;

/// <summary>Whom the keys of the editor are for.</summary>
public enum KeyOwner
{
    /// <summary>The editor is being left, or a dialog for files has the keys.</summary>
    Nobody,

    /// <summary>The game's settings.</summary>
    Settings,
    Question,

    /// <summary>A popup that dims the level, or the menu.</summary>
    Popup,

    /// <summary>The words of the first steps.</summary>
    Lesson,

    /// <summary>The level with its timeline and panels.</summary>
    Level,
}
