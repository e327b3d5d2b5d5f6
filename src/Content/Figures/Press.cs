namespace Zomvara.Content;

/// <summary>A press that a level asks for.</summary>
/// <param name="Bar">The bar of the level, from 1, with <paramref name="Beat"/>, from 1.</param>
/// <param name="Seconds">From the start of the level.</param>
/// <param name="Song">What plays at that time, as the level names it.</param>
/// <param name="SongStart">When its first beat was, in the level's seconds.</param>
public readonly record struct Press(int Bar, double Beat, string Player, double Seconds, string Song, double SongStart)
{
    public string Place => FormattableString.Invariant($"{Bar}.{Beat:0.##}");
}
