namespace Zomvara.Engine;

/// <summary>Toggles of which one at most is on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> members = [];

    public IReadOnlyList<Toggle> toggles => members;

    /// <summary>Clicking the one that is on may switch it off.</summary>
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

    /// <summary>A toggle by the name of its object, capitals or not.</summary>
    public Toggle? Find(string name) => members.Find(t => t.name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Switches all off, whether or not that is allowed by hand.</summary>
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
