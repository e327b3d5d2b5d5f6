using System.Numerics;

namespace Zomvara;

/// <summary>A disc of hot air that grows and calms down. Rooms keep some of them and use those that are dead again.</summary>
public sealed class HeatwaveEffect : ZVBase
{
    private const int Corners = 24;
    private const int Order = 190;

    public static readonly Template Template = new(
        "Shockwave",
        static root =>
        {
            var air = root.AddComponent<MeshRenderer>();
            air.mesh = disc;
            air.material = new Material("HeatGlass");
            air.sortingLayer = SortingLayer.Foreground;
            air.sortingOrder = Order;
            root.AddComponent<HeatwaveEffect>();
            root.SetActive(false);
        }
    );

    /// <summary>Radius in units at its end.</summary>
    public float size = 90;

    /// <summary>Seconds until it has its full size.</summary>
    public float duration = 0.8f;
    public float durationMultiplier = 1;
    public float distortionMultiplier = 1;
    public float sizeMultiplier = 1;

    /// <summary>How strongly it bends the picture at its start.</summary>
    public float distortion = 64;

    /// <summary>Nobody sees it: it may be used.</summary>
    public bool dead = true;

    private float elapsedTime;

    protected override void OnFrame()
    {
        base.OnFrame();
        elapsedTime += Time.deltaTime;
        Show();
        if (elapsedTime <= duration * durationMultiplier)
            return;
        dead = true;
        gameObject.SetActive(false);
    }

    /// <summary>Starts, or starts anew from nothing.</summary>
    public void Explode()
    {
        dead = false;
        elapsedTime = 0;
        gameObject.SetActive(true);
        Show();
    }

    private void Show()
    {
        var share = elapsedTime / (duration * durationMultiplier);
        GetComponent<MeshRenderer>()!.material!.SetFloat("_BumpAmt", distortionMultiplier * distortion * MathF.Max(0, 1 - share));
        transform.localScale = new Vector3(size * Math.Clamp(share, 0, 1));
    }

    /// <summary>Full in the middle, nothing at the rim.</summary>
    private static readonly Mesh disc = MakeDisc();

    private static Mesh MakeDisc()
    {
        var mesh = new Mesh
        {
            vertices = new Vector3[Corners + 1],
            uv = new Vector2[Corners + 1],
            colors = new Color[Corners + 1],
            triangles = new int[Corners * 3],
        };
        mesh.colors[Corners] = Color.white;
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Corners);
            mesh.vertices[i] = new Vector3(cos, sin, 0);
            mesh.colors[i] = Color.white.WithAlpha(0);
            mesh.triangles[3 * i] = Corners;
            mesh.triangles[3 * i + 1] = (i + 1) % Corners;
            mesh.triangles[3 * i + 2] = i;
        }
        return mesh;
    }
}
