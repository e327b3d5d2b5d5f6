/*
 * Suggests level, effect and room methods while the author types a call, and writes the chosen one
 * into the field. Search is called with each change of the text: it rebuilds the results through
 * Find, places the panel and selects the first line. While the panel is active, OnFrame reads the
 * keys and hides the list once the author is done. Return and a click both end in Insert. The
 * methods share the field, the results and the selected index, and an active panel has at least
 * one result. DumpPublicCustomMethods stands apart and only writes a report.
 */
using System.Numerics;
using System.Reflection;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Lists the methods whose names fit what the author types, below the field. The chosen one is written with values to begin with.</summary>
public sealed class MethodAutocompleteUI : ZVEditorBase
{
    private const int Width = 300;
    private const int LineHeight = 16;
    private const int MaxHeight = 100;
    private const int HelpHeight = 30;
    private const float HideSeconds = 0.15f;

    /// <summary>
    /// The level has to stay first, as Find and MakeLine treat scopes[0] as the level. Insert has
    /// cases for these words too, so a renamed scope must be changed there as well.
    /// </summary>
    private static readonly (string Word, Type Class)[] scopes =
    [
        ("level", typeof(LevelBase)),
        ("vfx", typeof(scrVfxControl)),
        ("room", typeof(ZVRoom)),
    ];

    /// <summary>
    /// MakeLine looks up each method's visibility here, so a new visibility without a colour would
    /// throw.
    /// </summary>
    private static readonly Dictionary<CustomMethodVisibility, Color> colors = new()
    {
        [CustomMethodVisibility.Public] = Theme.Ink,
        [CustomMethodVisibility.DevOnly] = new Color(.5f, 0, 0),
        [CustomMethodVisibility.ClassOnly] = new Color(0, 0, .5f),
    };

    private readonly List<(CachedMethodInfo Method, string Scope, Image Line)> results = [];
    private InputField? field;
    private ScrollView resultsContainer = null!;
    private Text help = null!;
    /// <summary>
    /// Set by Find from the typed text. While it is true, Insert does nothing, so that arguments
    /// already written aren't replaced.
    /// </summary>
    private bool isTypingArguments;
    private int selectedResult;
    private double hideAt;

    public static MethodAutocompleteUI Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var root = UI.Panel(parent, "Methods", "panel_flat");
            var ui = root.gameObject.AddComponent<MethodAutocompleteUI>(m =>
            {
                m.resultsContainer = UI.ScrollView(root.transform, "Results");
                m.help = Text.Make(root.transform, "Help", "", color: Theme.Plum);
            });
            root.gameObject.SetActive(false);
            return ui;
        });

    /// <summary>Writes into the log which of the listed methods authors can't use, and which have no explanation yet.</summary>
    /// <param name="justPrintErrors">Leaves out the methods that are as they should be.</param>
    public static void DumpPublicCustomMethods(bool justPrintErrors)
    {
        var (broken, unexplained, complete) = (new List<string>(), new List<string>(), new List<string>());
        foreach (var (scope, type) in scopes)
        foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        {
            // Only methods with the attribute are reported, and DeclaredOnly has already left out
            // inherited ones.
            if (method.GetCustomAttribute<ListedMethodAttribute>() is not { } listed)
                continue;
            var name = $"{scope}.{method.Name}";
            ZVString.GetWithCheck("customMethod." + name, out var isExplained);
            // A method can't be listed if it returns something or takes parameters that aren't
            // plain values. It then counts as broken and is missing from the total below.
            if (method.ReturnType != typeof(void) || !CachedMethodInfo.TakesPlainValues(method.GetParameters()))
                broken.Add(name);
            else
                (isExplained || !listed.showDescription ? complete : unexplained).Add("customMethod." + name);
        }
        if (justPrintErrors)
        {
            foreach (var name in broken)
                Log.Warning($"<b>[CUSTOM METHOD]</b> Public custom method <b>{name}</b> is invalid and will not be listed.");
            if (unexplained.Count > 0)
                Log.Warning(
                    $"<b>[CUSTOM METHODS]</b> {unexplained.Count} public custom method(s) below have no localization key yet! "
                        + "Add them to the localization sheet, or use [ListedMethod(false)] to disable their description.\n"
                        + $"{string.Join('\n', unexplained)}\n"
                );
            return;
        }
        var lines = new List<string> { $"<b>Total methods: {unexplained.Count + complete.Count}</b> (click for details!)", "" };
        if (broken.Count > 0)
            lines.AddRange(["<b>!!! These methods are BROKEN and DO NOT APPEAR !!!</b>", .. broken.Order(), ""]);
        if (unexplained.Count > 0)
            lines.AddRange([$"<b>> {unexplained.Count} methods missing localization key:</b>", .. unexplained.Order(), ""]);
        lines.AddRange([$"<b>> {complete.Count} methods configured and localized:</b>", .. complete.Order(), "\n=========="]);
        Log.Info(string.Join('\n', lines));
    }

    /// <summary>Called with each change of the field's text.</summary>
    public void Search(InputField inputField, string inputString)
    {
        field = inputField;
        foreach (var (_, _, line) in results)
            line.gameObject.Destroy();
        results.Clear();
        // A field without focus gets no list, so text that is set by code doesn't open one.
        if (inputString != "" && inputField.isFocused)
            Find(inputString);
        // Without results the panel is inactive, so Select and TakeKeys can rely on a first
        // result.
        gameObject.SetActive(results.Count > 0);
        if (results.Count == 0)
            return;
        // The content gets its new height here, before Select scrolls in it.
        Place(inputField.rectTransform);
        Select(0);
    }

    /// <summary>The author has left the field. A click on a result still counts.</summary>
    public void HideSoon() => hideAt = Time.unscaledTime + HideSeconds;

    protected override void OnFrame()
    {
        base.OnFrame();
        // Return ends the typing just before it is read here.
        var isTyping = field is { isFocused: true } || Time.unscaledTime < hideAt;
        // Keys still count for 0.15 seconds after HideSoon. Later the list stays only while the
        // pointer is on it and the field is still active, so that a slow click can land.
        if (isTyping)
            TakeKeys();
        else if (field is not { isActiveAndEnabled: true } || !EventSystem.IsPointedAt(gameObject))
            gameObject.SetActive(false);
    }

    private void TakeKeys()
    {
        if (Input.GetKeyDown(Key.Down))
            Select(selectedResult + 1);
        else if (Input.GetKeyDown(Key.Up))
            Select(selectedResult - 1);
        // After a whole call, Return only leaves the field.
        else if ((Input.GetKeyDown(Key.Return) || Input.GetKeyDown(Key.KeypadEnter)) && !field!.text.EndsWith(')'))
            Insert(results[selectedResult].Method, results[selectedResult].Scope);
    }

    private void Find(string text)
    {
        // "vfx.shake(1" splits into the call parts "vfx.shake" and "1", and the first of them into
        // "vfx" and "shake". A second bracket or a second dot is more than one simple call, and
        // nothing is listed.
        var call = text.Split('(');
        var names = call[0].Split('.');
        if (call.Length > 2 || names.Length > 2)
            return;
        // Two characters after the bracket are needed, so "shake()" can still be replaced, but
        // "shake(1)" can't.
        isTypingArguments = call.Length == 2 && call[1].Length >= 2;
        var scopeWord = names.Length == 2 ? names[0] : null;
        var word = names[^1];
        foreach (var (scope, type) in scopes)
        {
            // A part of the scope's word is enough: "ro.sh" looks only in room. Case matters here,
            // unlike in the methods' names.
            if (scopeWord is not null && !scope.Contains(scopeWord, StringComparison.Ordinal))
                continue;
            // Without a dot, the word may also mean a scope: "vf" lists all methods of vfx,
            // whatever their names.
            var listsAll = scopeWord is null && scope.Contains(word, StringComparison.Ordinal);
            // The level's own methods come before the common ones, under the same scope word.
            if (scope == scopes[0].Word && OwnClass() is { } own)
                AddFitting(CachedMethodInfo.Of(own, scope), scope, word, listsAll);
            AddFitting(CachedMethodInfo.Of(type, scope), scope, word, listsAll);
        }
    }

    /// <summary>The class of a story level on which the open one builds.</summary>
    private static Type? OwnClass() =>
        Enum.TryParse<Level>(model.document.levelSettings.customClass, out var level) ? LevelSelector.GetLevelTypeFromEnum(level) : null;

    private void AddFitting(CachedMethodInfo[] methods, string scope, string word, bool listsAll)
    {
        foreach (var method in methods)
            if (listsAll || method.name.Contains(word, StringComparison.OrdinalIgnoreCase))
                results.Add((method, scope, MakeLine(method, scope)));
    }

    private Image MakeLine(CachedMethodInfo method, string scope)
    {
        // Methods of the level are shown without a scope unless they are ClassOnly, the same rule
        // by which Insert writes them.
        var isPlain = scope == scopes[0].Word && method.visibility != CustomMethodVisibility.ClassOnly;
        var line = EditorLook.Block(resultsContainer.content, method.name, Color.clear);
        // AddFitting adds the result only after this returns, so the count is still the index of
        // the new line.
        line.rectTransform.PutAcross(1, -results.Count * LineHeight, LineHeight);
        var words = Text.Make(
            line.transform,
            "Text",
            isPlain ? method.stringified : $"{scope}.{method.stringified}",
            Corner.MiddleLeft,
            colors[method.visibility]
        );
        words.wrap = false;
        words.rectTransform.Fill(4);
        line.gameObject.AddComponent<Button>(b =>
        {
            b.canBeSelected = false;
            b.onClick = () => Insert(method, scope);
        });
        return line;
    }

    /// <summary>
    /// Needs at least one result, as Clamp throws if its upper limit is -1. Down on the last line
    /// and Up on the first stay where they are.
    /// </summary>
    private void Select(int result)
    {
        selectedResult = Math.Clamp(result, 0, results.Count - 1);
        for (var i = 0; i < results.Count; i++)
            results[i].Line.color = i == selectedResult ? Theme.Yellow : Color.clear;
        help.text = results[selectedResult].Method.key is { } key ? ZVString.Get(key) : "";
        // With 20 results, 320 - 100 = 220 is hidden. Two lines are kept above the selected one:
        // index 10 scrolls to 128, while index 19 would give 272 and is held at 220.
        var hidden = Math.Max(0, results.Count * LineHeight - MaxHeight);
        resultsContainer.Offset = new Vector2(0, Math.Clamp((selectedResult - 2) * LineHeight, 0, hidden));
    }

    /// <summary>Writes the call. The caret stands before the closing bracket.</summary>
    private void Insert(CachedMethodInfo method, string scope)
    {
        if (isTypingArguments || field is not { } into)
            return;
        var prefix = scope switch
        {
            "level" => method.visibility == CustomMethodVisibility.ClassOnly ? "level." : "",
            "room" => "room1.",
            _ => scope + ".",
        };
        // The focus returns before the text changes, because Search finds nothing for a field
        // without it.
        into.ActivateInputField();
        into.text = $"{prefix}{method.name}({method.args})";
        // Counted from the new text, so it is set last: "shake(1)" has 8 characters and the caret
        // goes to 7.
        into.caretPosition = into.text.Length - 1;
    }

    private void Place(RectTransform under)
    {
        // Three results need 48, and from seven on the list keeps 100 and scrolls.
        var height = Math.Min(results.Count * LineHeight, MaxHeight);
        var screen = (RectTransform)transform.parent!;
        // The position of a rect is its lower left corner, so the panel hangs below the field.
        var corner = EditorLook.PlaceOn(screen, under, under.rect.position);
        var place = (RectTransform)transform;
        // The help text and the margins add 38 to the list, which makes 138 at most.
        place.Put(Corner.UpperLeft, MathF.Round(corner.X), MathF.Round(corner.Y) - 2, Width, height + HelpHeight + 8);
        resultsContainer.content.SetSize(height: results.Count * LineHeight);
        ((RectTransform)resultsContainer.transform).Put(Corner.UpperLeft, 4, -4, Width - 8, height);
        help.rectTransform.Put(Corner.LowerLeft, 8, 3, Width - 16, HelpHeight - 2);
    }
}
