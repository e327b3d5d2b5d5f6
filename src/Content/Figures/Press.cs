namespace Zomvara.Content;

/// <summary>A press that a level asks for.</summary>
/// <param name="Bar">The bar of the level, from 1, with <paramref name="Beat"/>, from 1.</param>
/// <param name="Song">What plays at that time, as the level names it.</param>
/// <param name="Seconds">From the song's first beat.</param>
public readonly record struct Press(int Bar, double Beat, string Player, string Song, double Seconds)
{
    public string Place => FormattableString.Invariant($"{Bar}.{Beat:0.##}");
}
