/*
 * Maps instruction names in compiled JSON to Op values and back, so reader and writer share one
 * table. Field initializers fill the fixed names first, then the static constructor adds the
 * operators and builds the reverse table.
 */
namespace Zomvara.Ink;

/// <summary>How instructions without anything else to say are written in a compiled story.</summary>
internal static class JsonNames
{
    private static readonly Dictionary<string, Op> ops = new()
    {
        ["<>"] = Op.Glue,
        ["ev"] = Op.BeginExpression,
        ["/ev"] = Op.EndExpression,
        ["out"] = Op.Print,
        ["pop"] = Op.Drop,
        ["du"] = Op.Duplicate,
        ["str"] = Op.BeginText,
        ["/str"] = Op.EndText,
        ["#"] = Op.BeginTag,
        ["/#"] = Op.EndTag,
        ["~ret"] = Op.Return,
        ["->->"] = Op.LeaveTunnel,
        ["thread"] = Op.Thread,
        ["done"] = Op.Done,
        ["end"] = Op.End,
        ["nop"] = Op.Nothing,
        ["choiceCnt"] = Op.CountChoices,
        ["turn"] = Op.CountTurns,
        ["turns"] = Op.TurnsSince,
        ["readc"] = Op.VisitsOf,
        ["visit"] = Op.VisitsHere,
        ["seq"] = Op.ShuffledIndex,
        ["rnd"] = Op.Random,
        ["srnd"] = Op.SeedRandom,
        ["listInt"] = Op.ListFromNumber,
        ["range"] = Op.ListRange,
        ["lrnd"] = Op.ListRandom,
    };

    private static readonly Dictionary<Op, string> names;

    static JsonNames()
    {
        foreach (var (op, name, _) in Operators.All)
            ops.Add(name, op);
        // Inverting needs one name per Op: a second name for the same Op, like a repeated name in
        // the Add above, throws and leaves the class unusable.
        names = ops.ToDictionary(pair => pair.Value, pair => pair.Key);
    }

    public static bool TryGet(string name, out Op op) => ops.TryGetValue(name, out op);

    /// <summary>
    /// Throws KeyNotFoundException for an Op without a name, such as Op.Value.
    /// </summary>
    public static string Of(Op op) => names[op];
}
