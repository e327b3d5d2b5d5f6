namespace Zomvara;

/// <summary>
/// The result of a level: a grade from F to S, which can have a minus or a plus, or one of three values for levels without a result. Within
/// a grade, minus &lt; plain &lt; plus. To compare different grades, use <see cref="ToNormal"/> or <see cref="ComparativeInt"/>.
/// </summary>
public readonly record struct Rank(int internalValue)
{
    public const int Fminus = -10;
    public const int Dminus = -11;
    public const int Cminus = -12;
    public const int Bminus = -13;
    public const int Aminus = -14;
    public const int Sminus = -15;
    public const int F = 0;
    public const int D = 1;
    public const int C = 2;
    public const int B = 3;
    public const int A = 4;
    public const int S = 5;
    public const int Fplus = 10;
    public const int Dplus = 11;
    public const int Cplus = 12;
    public const int Bplus = 13;
    public const int Aplus = 14;
    public const int Splus = 15;

    /// <summary>The player can start the level but has not finished it yet.</summary>
    public const int NotFinished = -1;

    /// <summary>The player cannot start the level yet.</summary>
    public const int NotAvailable = -2;

    public const int NeverSelected = -3;

    public const int ToPass = B;

    public const int ForMedal = A;

    public const int BossClear = A;

    public const int BossNoCheckpoints = Aplus;

    public const int BossPerfect = S;

    private const string Grades = "FDCBAS";

    private readonly int internalValue = internalValue;

    public static implicit operator Rank(int value) => new(value);

    public static implicit operator int(Rank rank) => rank.internalValue;

    public bool passed => ToNormal() > C;
    public bool perfected => ToNormal() == S;
    public bool unlocksNightShift => ToNormal() > B;
    public bool isNormalRank => (int)ToNormal() is >= F and <= S;

    /// <summary>The player beat a boss without starting at a checkpoint.</summary>
    public bool noCheckpoints => internalValue == Aplus;

    /// <summary>The grade without minus or plus.</summary>
    public Rank ToNormal() =>
        internalValue switch
        {
            >= Fplus and <= Splus => internalValue - 10,
            >= Sminus and <= Fminus => -internalValue - 10,
            _ => internalValue,
        };

    public Rank ToPlus() => internalValue is >= F and <= S ? internalValue + 10 : internalValue;

    public Rank ToMinus() => internalValue is >= F and <= S ? -internalValue - 10 : internalValue;

    public int ComparativeInt =>
        internalValue switch
        {
            _ when isNormalRank => ToNormal(),
            >= NeverSelected and <= NotFinished => -1,
            _ => 0,
        };

    /// <summary>The rank as files of pictures are named after it, such as "A_plus".</summary>
    public string pictureName => ToString().Replace("+", "_plus").Replace("-", "_minus");

    /// <summary>The rank as text, as it is shown and saved.</summary>
    public override string ToString() =>
        internalValue switch
        {
            NotFinished => nameof(NotFinished),
            NotAvailable => nameof(NotAvailable),
            NeverSelected => nameof(NeverSelected),
            _ when !isNormalRank => "F",
            < F => Grades[ToNormal()] + "-",
            > S => Grades[ToNormal()] + "+",
            _ => Grades[ToNormal()].ToString(),
        };

    /// <summary>Reads the rank from a text. A text that is no rank gives an F.</summary>
    public static Rank FromString(string? text)
    {
        // Ranks without a text are written as "F" too. The text "F" must not be read as one of them.
        if (text == "F")
            return F;
        for (var value = Sminus; value <= Splus; value++)
            if (new Rank(value).ToString() == text)
                return value;
        return F;
    }
}
