/*
 * Collects the conditions of an event and shows them as a floating list of names beside a widget.
 * Show rebuilds the rows from what Of finds, hides the box when there are none, and then calls
 * Move, which sizes the box by its rows and keeps it on the screen. Of and NameOf are static, so
 * the condition panels use them for their own icons and names, too.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Lists the conditions of an event with their names, while the pointer rests on their icons.</summary>
public sealed class ConditionalsPreview : ZVEditorBase
{
    /// <summary>
    /// Further conditions are only counted, in one extra line: 9 conditions give 7 rows and "+ 2".
    /// </summary>
    private const int MostRows = 7;
    private const int RowHeight = 18;
    private const int Margin = 4;
    private const int Width = 190;

    private readonly List<GameObject> rows = [];

    /// <summary>The list is shown for a block of the timeline, above it.</summary>
    internal bool isAbove { get; private set; }

    public static ConditionalsPreview Make(Transform screen) =>
        GameObject.Assemble(() =>
        {
            var box = UI.Panel(screen, "ConditionalsPreview", "panel_flat");
            box.catchesPointer = false;
            box.gameObject.SetActive(false);
            return box.gameObject.AddComponent<ConditionalsPreview>();
        });

    /// <summary>The conditions of an event, those that every level has before the level's own, and whether they are negated.</summary>
    public static List<(Conditional Conditional, bool Negated)> Of(LevelEvent_Base levelEvent)
    {
        var found = new List<(Conditional, bool)>();
        // The pattern leaves out only null, the answer for "doesn't have it". A false is kept,
        // because it means "has it, not negated".
        foreach (var conditional in Conditionals.GetGlobalConditionals())
            if (levelEvent.HasGlobalConditional(conditional.gid!) is { } negated)
                found.Add((conditional, negated));
        foreach (var conditional in model.document.conditionals)
            if (levelEvent.HasConditional(conditional.id) is { } negated)
                found.Add((conditional, negated));
        return found;
    }

    public static string NameOf(Conditional conditional, bool negated)
    {
        // Only a global condition has a separate text for its negated form. The level's own keeps
        // its description, or describes itself when that is empty.
        if (!conditional.IsGlobal)
            return conditional.description == "" ? conditional.ToString()! : conditional.description;
        return negated ? Conditionals.NegatedDescriptionOf(conditional) : conditional.description;
    }

    /// <summary>Shows the list below or above a widget. An event without conditions has none.</summary>
    public void Show(LevelEvent_Base levelEvent, RectTransform beside, bool above = false)
    {
        // Must be set before Move, which reads it to choose the side, also when it is called later
        // without Show.
        isAbove = above;
        foreach (var row in rows)
            row.Destroy();
        rows.Clear();
        var conditions = Of(levelEvent);
        gameObject.SetActive(conditions.Count > 0);
        if (conditions.Count == 0)
            return;
        foreach (var (conditional, negated) in conditions.Take(MostRows))
        {
            var row = ConditionalButton.Make(transform, conditional, NameOf(conditional, negated), Width - 2 * Margin);
            row.Negated = negated;
            Add(row.gameObject);
        }
        if (conditions.Count > MostRows)
        {
            var more = Text.Make(
                transform,
                "More",
                $"+ {conditions.Count - MostRows} {ZVString.Get("editor.Conditionals.more")}",
                Corner.MiddleLeft
            );
            more.color = Theme.Ink;
            Add(more.gameObject);
        }
        Move(beside);
        transform.SetAsLastSibling();
    }

    /// <summary>Keeps the list at its widget.</summary>
    public void Move(RectTransform beside)
    {
        var screen = (RectTransform)transform.parent!;
        // The corner is the widget's lower left one, with y counted as negative downwards from the
        // top of the screen.
        var corner = EditorLook.PlaceOn(screen, beside, beside.rect.position);
        // The line for further conditions is among the rows: 8 rows need 8 * 18 + 2 * 4 = 152.
        var height = rows.Count * RowHeight + 2 * Margin;
        // Above, the top edge may rise to 0, the top of the screen. Below, it may sink until the
        // bottom edge meets the screen's: a list 152 high on a screen 360 high stops at -208.
        var y = isAbove ? Math.Min(0, corner.Y + beside.height + height + 2) : Math.Max(corner.Y - 2, height - screen.height);
        // The inner Max keeps the upper bound from falling below 0 on a narrow screen, for which
        // Clamp would throw.
        var x = Math.Clamp(corner.X, 0, Math.Max(0, screen.width - Width));
        ((RectTransform)transform).Put(Corner.UpperLeft, MathF.Round(x), MathF.Round(y), Width, height);
    }

    public void Hide() => gameObject.SetActive(false);

    /// <summary>
    /// The row is placed by the count before it is added, so the first lies at -4 and the third at
    /// -4 - 2 * 18 = -40.
    /// </summary>
    private void Add(GameObject row)
    {
        ((RectTransform)row.transform).Put(Corner.UpperLeft, Margin, -Margin - rows.Count * RowHeight, Width - 2 * Margin, RowHeight);
        rows.Add(row);
    }
}
