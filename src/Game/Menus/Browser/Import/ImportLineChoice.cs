using System.Numerics;

namespace Zomvara;

/// <summary>
/// Lets keys and pads choose a line of the import panel's list, which lies above the row of buttons. A chosen line shows its button, as it
/// does under the pointer.
/// </summary>
public sealed class ImportLineChoice(LevelImporter importer)
{
    private GameObject? chosen;
    private GameObject? lastChosen;
    private Vector2 restingPointer;

    /// <summary>A heading without lines is hidden, and no longer chosen.</summary>
    public bool any => chosen.Exists() && chosen!.activeInHierarchy;

    /// <summary>A resting pointer doesn't take the button away from the chosen line.</summary>
    public bool pointerRests => any && Engine.Input.mousePosition == restingPointer;

    private Button? button => Array.Find(importer.lineButtons, static button => button.gameObject.activeSelf);

    /// <summary>Chooses the next line in this direction. Returns false if the key belongs to the buttons below.</summary>
    public bool Move(int way)
    {
        var lines = Lines();
        var index = any ? lines.IndexOf(chosen!) : -1;
        if (lines.Count == 0 || index < 0 && way > 0)
            return false;
        if (index < 0)
            Choose(FirstOf(lines));
        else if (index + way >= lines.Count)
            importer.LeaveList();
        else if (index + way < 0)
            scnCLS.instance!.CLSPlaySound("sndPagerCursorBorder");
        else
            Choose(lines[index + way]);
        return true;
    }

    /// <summary>Presses the button of the chosen line. Returns false if none is chosen.</summary>
    public bool Confirm()
    {
        if (!any)
            return false;
        var index = Lines().IndexOf(chosen!);
        var content = importer.CurrentContentName;
        button?.Click();
        if (content != importer.CurrentContentName || any)
            return true;
        // The line was taken out of the list, and the next one takes its place.
        var rest = Lines();
        if (rest.Count > 0)
            Choose(rest[Math.Min(index, rest.Count - 1)]);
        return true;
    }

    public void Leave()
    {
        Mark(Color.clear);
        chosen = null;
    }

    private void Choose(GameObject line)
    {
        Leave();
        chosen = lastChosen = line;
        Mark(Color.white);
        restingPointer = Engine.Input.mousePosition;
        importer.infoScrollView.ScrollTo((RectTransform)line.transform);
        importer.ShowButtonOf(line);
        if (button is { } shown)
            LevelImporter.Select(shown);
        else
            EventSystem.selected = null;
        var words = line.GetComponentInChildren<Text>()!.text.RemoveRichTextColorTags();
        Narration.Say(words, NarrationCategory.Navigation);
    }

    /// <summary>Headings have a ground of their own.</summary>
    private void Mark(Color ground)
    {
        if (chosen.Exists() && chosen!.GetComponent<ImportLevel>() is { } level)
            level.GetComponent<Image>()!.color = ground;
    }

    private List<GameObject> Lines()
    {
        var content = importer.infoScrollView.content;
        return
        [
            .. Enumerable
                .Range(0, content.childCount)
                .Select(i => content.GetChild(i).gameObject)
                .Where(static line => line.Exists() && line.activeInHierarchy),
        ];
    }

    /// <summary>Whoever comes back from a line's issues finds this line again. Otherwise the way up leads to the lowest line that is seen.</summary>
    private GameObject FirstOf(List<GameObject> lines)
    {
        var view = importer.infoScrollView;
        var seen = new List<GameObject>();
        var top = -view.Offset.Y;
        foreach (var line in lines)
        {
            var bottom = top + ((RectTransform)line.transform).height;
            if (top >= 0 && bottom <= view.viewport.height)
                seen.Add(line);
            top = bottom;
        }
        if (lastChosen.Exists() && seen.Contains(lastChosen!))
            return lastChosen!;
        return seen.Count > 0 ? seen[^1] : lines[^1];
    }
}
