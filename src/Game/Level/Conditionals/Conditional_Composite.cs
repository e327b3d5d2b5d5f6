using Zomvara;

namespace ZVLevelEditor;

/// <summary>A combination of conditions that exists only in files. It always holds, because it never got a test.</summary>
[ConditionalInfo(isConstant: false)]
public sealed class Conditional_Composite : Conditional
{
    [JsonProperty]
    public string? compositeExpression { get; set; }

    public override bool Check(LevelEvent_Base levelEvent, bool negated) => true;

    public override string ToString() => ZVString.Get("enum.ConditionalType.Composite");
}
