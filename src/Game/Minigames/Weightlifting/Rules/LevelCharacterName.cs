namespace Zomvara.RozezoZideruzedori;

/// <summary>Who lifts a side of the barbell. The names are parts of text keys.</summary>
public enum LevelCharacterName
{
    zureda,
    zir,
    samurai,
    lucky,
}
