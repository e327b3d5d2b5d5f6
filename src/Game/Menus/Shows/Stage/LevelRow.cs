namespace Zomvara;

/// <summary>The levels of a show as people who stand side by side on the stage. One of them is selected.</summary>
public sealed class LevelRow
{
    private const float Distance = 47;

    /// <summary>Whoever isn't selected stands in the dark.</summary>
    private static readonly Color darkness = Color.Rgb(0x4C1F45);
    private static readonly Color foxShine = new(27 / 255f, 19 / 255f, 1, 116 / 255f);
    private static readonly Color foxRim = new(146 / 255f, 206 / 255f, 1, 202 / 255f);

    public readonly ShowEntry[] entries;

    /// <summary>In the order of the entries. Those that can't be chosen yet aren't active.</summary>
    public readonly List<WardPerson> people = [];
    public int selected;

    /// <param name="prefix">The people are named after it and their number: "Level1P_0".</param>
    public LevelRow(ShowPage page, string prefix, ShowEntry[] entries, Func<ShowEntry, bool> isHidden)
    {
        this.entries = entries;
        var side = entries.Count(e => e.AsideX is null && !isHidden(e));
        var x = MenuStage.Width / 2 - Distance * (side - 1) / 2;
        for (var i = 0; i < entries.Length; i++)
        {
            var person = ShowStage.AddPerson(page, prefix + i, entries[i].Who, entries[i].AsideX ?? x);
            var isThere = !isHidden(entries[i]);
            person.gameObject.SetActive(isThere);
            if (isThere && entries[i].AsideX is null)
                x += Distance;
            people.Add(person);
        }
    }

    public ShowEntry entry => entries[selected];
    public WardPerson person => people[selected];

    public int IndexOf(string id) => Array.FindIndex(entries, e => e.Id == id);

    /// <summary>Selects the next one who is there. The ends are joined.</summary>
    public void Step(int way)
    {
        do selected = (selected + way + entries.Length) % entries.Length;
        while (!people[selected].gameObject.activeSelf);
    }

    public void Paint()
    {
        for (var i = 0; i < people.Count; i++)
        {
            Paint(people[i], i == selected);
            if (i != selected || entries[i].Id != nameof(Level.InsomniacHard))
                continue;
            people[i].body.SetAdditiveColor(foxShine);
            people[i].body.SetBorderColor(foxRim);
        }
    }

    public static void Paint(WardPerson person, bool isSelected)
    {
        person.Outline(Theme.Ink);
        person.body.SetAdditiveColor(Color.clear);
        person.body.SetOverlayColor(isSelected ? Color.clear : darkness);
    }
}
