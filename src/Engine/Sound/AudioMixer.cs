namespace Zomvara.Engine;

/// <summary>A tree of named groups, with parameters that can be set by name.</summary>
public sealed class AudioMixer
{
    /// <summary>Volumes at or below this level are silent.</summary>
    public const float SilentDecibels = -80;

    private readonly Dictionary<string, AudioGroup> groups = [];
    private readonly Dictionary<string, (Action<float> Set, float Value)> parameters = [];
    private volatile AudioGroup[] childrenFirst;

    public AudioMixer(string masterName = "Master")
    {
        Master = groups[masterName] = new AudioGroup(this, masterName, null);
        childrenFirst = [Master];
    }

    public AudioGroup Master { get; }

    public IReadOnlyCollection<AudioGroup> Groups => groups.Values;

    /// <summary>The groups in the order in which the audio thread adds them up.</summary>
    internal AudioGroup[] ChildrenFirst => childrenFirst;

    public AudioGroup AddGroup(string name, AudioGroup? parent = null)
    {
        var group = new AudioGroup(this, name, parent ?? Master);
        groups.Add(name, group);
        // A parent is always older than its children.
        childrenFirst = [group, .. childrenFirst];
        return group;
    }

    public AudioGroup? Find(string name) => groups.GetValueOrDefault(name);

    /// <summary>Makes the volume of a group a parameter, in decibels.</summary>
    public void Expose(string parameter, AudioGroup group) => Expose(parameter, 0, group.SetDecibels);

    public void Expose(string parameter, float value, Action<float> set)
    {
        parameters.Add(parameter, (set, value));
        set(value);
    }

    /// <summary>Sets a parameter, or returns false if there is none of this name.</summary>
    public bool SetFloat(string parameter, float value)
    {
        if (!parameters.TryGetValue(parameter, out var entry))
            return false;
        parameters[parameter] = entry with { Value = value };
        entry.Set(value);
        return true;
    }

    public bool GetFloat(string parameter, out float value)
    {
        var found = parameters.TryGetValue(parameter, out var entry);
        value = entry.Value;
        return found;
    }

    internal static float Gain(float decibels) => decibels > SilentDecibels ? MathF.Pow(10, decibels / 20) : 0;
}
