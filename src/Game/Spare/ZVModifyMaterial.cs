/*
 * Passes the shader properties to the renderer at the end of a frame, but only if their version
 * differs from the one last shown.
 */
namespace Zomvara;

/// <summary>Gives a renderer the look that others set here.</summary>
public sealed class ZVModifyMaterial : Component
{
    public readonly ZVShaderProperties shader = new();
    private Renderer shaderRenderer = null!;
    private int shownVersion = -1;

    protected override void OnCreate()
    {
        base.OnCreate();
        shaderRenderer = GetComponent<Renderer>()!;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (shownVersion == shader.version)
            return;
        shownVersion = shader.version;
        // Several changes in one frame therefore cost a single update.
        shader.SetPropertiesInRenderer(shaderRenderer);
    }
}
