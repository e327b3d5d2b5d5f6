/*
 * Answers one cheat in the main menu by starting Level.SongOfTheSea.
 */
namespace Zomvara;

/// <summary>The main menu.</summary>
public class scnMenu : scnBase
{
    public static new scnMenu? instance;

    public override void OnSongOfTheSeaCheat() => GoToLevelWithEnum(Level.SongOfTheSea);
}
