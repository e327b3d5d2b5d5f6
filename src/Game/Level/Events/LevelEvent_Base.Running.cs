using Zomvara.Engine;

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
}
