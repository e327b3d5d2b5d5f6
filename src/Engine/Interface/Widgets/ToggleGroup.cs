namespace Zomvara.Engine;

/// <summary>A group of toggles, of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> members = [];

    public IReadOnlyList<Toggle> toggles => members;

    /// <summary>When true, the player can switch off the toggle that is on.</summary>
    public bool allowAllOff { get; set; }

    public Toggle? ActiveToggle
    {
        get
        {
            foreach (var t in members)
                if (t.isOn)
                    return t;
            return null;
        }
    }

    internal bool isClearing { get; private set; }

    /// <summary>Finds a toggle by the name of its object, in any case.</summary>
    public Toggle? Find(string name) => members.Find(t => t.name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Switches all toggles off, even if the player can't.</summary>
    public void SetAllOff(bool notify = true)
    {
        isClearing = true;
        try
        {
            foreach (var t in members.ToArray())
                if (notify)
                    t.isOn = false;
                else
                    t.SetSilently(false);
        }
        finally
        {
            isClearing = false;
        }
    }

    internal void Add(Toggle toggle)
    {
        if (!members.Contains(toggle))
            members.Add(toggle);
    }

    internal void Remove(Toggle toggle) => members.Remove(toggle);

    internal void OthersOff(Toggle chosen, bool notify)
    {
        isClearing = true;
        try
        {
            for (var i = 0; i < members.Count; i++)
            {
                if (members[i] == chosen)
                    continue;
                if (notify)
                    members[i].isOn = false;
                else
                    members[i].SetSilently(false);
            }
        }
        finally
        {
            isClearing = false;
        }
    }
}
