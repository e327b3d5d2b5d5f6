namespace Zomvara.Content;

/// <summary>Names of notes, as MIDI numbers: "c4" is 60, "f#5" 78, "bb3" 58.</summary>
public static class Pitch
{
    private const string Letters = "c d ef g a b";

    public static double Hertz(double midi) => 440 * Math.Pow(2, (midi - 69) / 12);

    public static int Midi(string name)
    {
        var letter = name.Length > 1 ? Letters.IndexOf(name[0]) : -1;
        if (letter < 0 || name[0] == ' ')
            throw new FormatException($"\"{name}\" is no note");
        var sign = name[1] switch
        {
            '#' => 1,
            'b' => -1,
            _ => 0,
        };
        if (!int.TryParse(name.AsSpan(sign == 0 ? 1 : 2), out var octave))
            throw new FormatException($"\"{name}\" is no note");
        return letter + sign + 12 * (octave + 1);
    }

    /// <summary>0 to 11 for the name of a chord's root, such as "G#".</summary>
    public static int Class(string name)
    {
        var letter = Letters.IndexOf(char.ToLowerInvariant(name[0]));
        return (letter + (name.Contains('#') ? 1 : 0) - (name[1..].Contains('b') ? 1 : 0) + 12) % 12;
    }

    /// <summary>The note of this class that lies closest to the centre.</summary>
    public static int Near(int pitchClass, int centre) => centre - 6 + (pitchClass - (centre - 6) % 12 + 24) % 12;
}
