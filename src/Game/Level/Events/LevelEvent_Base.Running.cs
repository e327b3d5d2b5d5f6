using Zomvara;

namespace ZVLevelEditor;

/// <summary>What the running level calls; each type of events does its own work here.</summary>
public partial class LevelEvent_Base
{
    /// <summary>Started from a tag, the event runs <see cref="TaggedActionVariant"/> instead of its ordinary action.</summary>
    public virtual bool hasTaggedSpecialMethod => false;

    /// <summary>Loads what the event needs, before the level starts. Sets <see cref="prepared"/> on every way out.</summary>
    public virtual IEnumerator<Wait> Prepare()
    {
        prepared = true;
        yield break;
    }

    public virtual void Run() { }

    public virtual void RunPrebar() { }

    public virtual void TaggedActionVariant() { }

    /// <summary>Loads these sounds; then the event is prepared.</summary>
    protected IEnumerator<Wait> PrepareSounds(params IEnumerable<SoundData?> sounds)
    {
        foreach (var sound in sounds)
            for (var loading = sound?.Prepare(); loading?.MoveNext() == true; )
                yield return loading.Current;
        prepared = true;
    }
}
