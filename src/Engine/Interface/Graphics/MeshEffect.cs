namespace Zomvara.Engine;

/// <summary>
/// Changes the triangles of the graphic on its object each time they are built. Several effects run in the order of their components.
/// </summary>
public abstract class MeshEffect : Component
{
    private Graphic? graphic_;

    public Graphic? graphic => graphic_ ??= GetComponent<Graphic>();

    /// <summary>Changes the vertices: three for each triangle, and six for each character of a text.</summary>
    public abstract void ModifyMesh(List<UIVertex> vertices);

    public void MarkDirty() => graphic?.MarkShapeDirty();

    protected override void OnEnable()
    {
        base.OnEnable();
        graphic?.EffectsChanged();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        graphic?.EffectsChanged();
    }
}
