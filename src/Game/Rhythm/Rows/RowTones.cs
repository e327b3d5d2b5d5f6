namespace Zomvara;

/// <summary>The two colours of a row's cloth and boxes, and the skin colour of the patient's feet.</summary>
public readonly record struct RowTones(Color Light, Color Shade, string Skin)
{
    private const string DefaultSkin = "skinB";
    public static readonly Color Paper = Color.Rgb(0xfff3d9);
    public static readonly Color Ink = Color.Rgb(0x2a1240);
    private static readonly Color plum = Color.Rgb(0x5b3374);
    private static readonly Color silverShade = Color.Rgb(0x8f95c6);
    private static readonly Color silver = Color.Rgb(0xd5dcec);
    private static readonly RowTones playerOne = new(Color.Rgb(0x3566ee), Color.Rgb(0x2a2f9e), DefaultSkin);
    private static readonly RowTones playerTwo = new(Color.Rgb(0xff7d26), Color.Rgb(0xc23a2e), DefaultSkin);
    private static readonly RowTones computer = new(silverShade, plum, DefaultSkin);
    private static Dictionary<Character, RowTones>? patients;

    /// <summary>The cloth is red. Red signs and hearts need another colour on it.</summary>
    public bool IsRed => Light == Color.Rgb(0xee3350);
    public bool IsYellow => Light == Color.Rgb(0xffc629);

    /// <summary>Prepares the four dark colours for rows that the computer plays.</summary>
    public static void SetUpDarkPrint()
    {
        Color[] tones = [Ink, plum, silverShade, silver];
        tones.CopyTo(SpriteLook.darkTones, 0);
    }

    /// <summary>The colours of the blanket. With two players, and for the computer, rows have the colours of their player.</summary>
    public static RowTones Of(Row row, Character patient, Character blanketOwner)
    {
        var own = Patient(blanketOwner) with { Skin = Patient(patient).Skin };
        var owner = row.GetCurrentPlayer();
        if (owner == ZVPlayer.CPU)
            return computer with { Skin = own.Skin };
        if (!GC.twoPlayerMode)
            return own;
        return (owner == ZVPlayer.P1 ? playerOne : playerTwo) with { Skin = own.Skin };
    }

    /// <summary>The skin of the character's feet: A to D, from pale to dark.</summary>
    public static char SkinOf(Character character) => Patient(character).Skin[^1];

    /// <summary>The patient's own colours, whoever plays the row.</summary>
    public static RowTones Patient(Character character) => (patients ??= Read()).TryGetValue(character, out var tones) ? tones : playerOne;

    private static Dictionary<Character, RowTones> Read()
    {
        var read = new Dictionary<Character, RowTones>();
        foreach (var line in (Resources.LoadText("Row/Patients") ?? "").Split('\n', StringSplitOptions.TrimEntries))
            if (
                line.Split(' ') is [var who, var light, var shade, var skin]
                && Enum.TryParse<Character>(who, out var character)
                && Color.TryParseHex(light, out var l)
                && Color.TryParseHex(shade, out var s)
            )
                read[character] = new RowTones(l, s, skin);
        return read;
    }
}
