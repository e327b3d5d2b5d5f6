using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>A condition that decides whether events run.</summary>
public abstract class Conditional
{
    public const string typeKey = "type";
    public const string idKey = "id";
    public const string descriptionKey = "name";
    public const string tagKey = "tag";

    /// <summary>The running level. Null while a level is only edited.</summary>
    public static ILevelState? level;

    public string description = "";

    /// <summary>The short label in the editor.</summary>
    public string tag = "";
    public int id;

    /// <summary>Set only in conditions that every level has.</summary>
    public string? gid;

    protected Conditional() => info = ConditionalInfo.Of(GetType());

    public ConditionalInfo info { get; }
    public ConditionalType type => Enum.Parse<ConditionalType>(info.name);
    public bool IsGlobal => !string.IsNullOrEmpty(gid);

    /// <summary>The name of the condition's icon.</summary>
    public virtual string GetSprite() => $"ConditionalIcons/{info.name}";

    /// <summary>True when the event may run.</summary>
    public abstract bool Check(LevelEvent_Base levelEvent, bool negated);

    public bool Matches(ConditionalID reference) => reference.global ? gid == reference.id : !IsGlobal && id == reference.numID;

    public Conditional CopyWithId(int newId)
    {
        var copy = info.NewConditional();
        copy.id = newId;
        copy.tag = tag;
        copy.description = description;
        foreach (var property in info.propertiesInfo)
            property.Copy(this, copy);
        return copy;
    }

    internal static void ResetStatics() => level = null;

    public static Conditional Decode(JsonValue json)
    {
        var name = json[typeKey].DecodeString() ?? "";
        var info = ConditionalInfo.Of(name) ?? throw new FormatException($"Could not find conditional with name '{name}");
        var conditional = info.NewConditional();
        conditional.description = json[descriptionKey].DecodeString() ?? throw new FormatException("The conditional has no name.");
        if (json[idKey].Kind != JsonKind.Whole)
            throw new FormatException("The conditional has no id.");
        conditional.id = json[idKey].DecodeInt();
        conditional.tag = json[tagKey].DecodeString() ?? "";
        if (conditional.tag == "")
            conditional.tag = conditional.id.ToString(CultureInfo.InvariantCulture);
        foreach (var property in info.propertiesInfo)
            if (json[property.name] is { Exists: true } value)
                property.Read(conditional, value);
        return conditional;
    }

    /// <summary>Takes the place of a condition that can't be read: it never holds.</summary>
    internal static Conditional Unfulfilled(JsonValue json)
    {
        var id = json[idKey].DecodeInt();
        var name = json[descriptionKey].IsText ? json[descriptionKey].DecodeString() : null;
        return new Conditional_Custom
        {
            id = id,
            tag = id.ToString(CultureInfo.InvariantCulture),
            description = name ?? "?",
            customExpression = "false",
        };
    }

    /// <summary>Whether both ask the same. Their names and numbers don't matter.</summary>
    public bool AsksTheSame(Conditional other) => info == other.info && EncodeValues() == other.EncodeValues();

    private string EncodeValues()
    {
        var text = new LevelText();
        foreach (var property in info.propertiesInfo)
            property.Write(this, text);
        return text.ToString();
    }

    /// <summary>Writes the values, without the braces around them.</summary>
    public void Encode(LevelText text)
    {
        var start = text.Length;
        text.EncodeString(typeKey, info.name);
        text.EncodeString(tagKey, tag);
        text.EncodeString(descriptionKey, description);
        text.EncodeInt(idKey, id);
        foreach (var property in info.propertiesInfo)
            property.Write(this, text);
        text.TrimCommas(start);
    }
}
