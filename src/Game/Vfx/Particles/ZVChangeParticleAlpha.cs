namespace Zomvara;

/// <summary>Particles on a row fade with it.</summary>
public sealed class ZVChangeParticleAlpha : ZVBase
{
    public RowEntity rowEntity = null!;
    private ParticleSystem particles = null!;

    /// <summary>The look of the row in levels from files, else the look of all rows.</summary>
    internal static ZVShaderProperties LookOf(RowEntity row) =>
        game.currentLevel.data is null ? Vfx.globalShaderData : row.shaderDataToUse ?? row.shaderData;

    public void SetAlpha(float alpha) => particles.opacity = alpha;

    protected override void OnCreate()
    {
        base.OnCreate();
        particles = GetComponent<ParticleSystem>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        SetAlpha(LookOf(rowEntity).opacity);
    }
}
