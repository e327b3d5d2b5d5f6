using Zomvara;

namespace ZVLevelEditor;

/// <summary>Comes only from files; it was never given a test, so it holds nothing back.</summary>
[ConditionalInfo(isConstant: false)]
public sealed class Conditional_Composite : Conditional
{
    [JsonProperty]
    public string? compositeExpression { get; set; }

    public override bool Check(LevelEvent_Base levelEvent, bool negated) => true;

    public override string ToString() => ZVString.Get("enum.ConditionalType.Composite");
}
