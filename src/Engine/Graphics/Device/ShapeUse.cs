namespace Zomvara.Engine;

/// <summary>How free triangles take part in clipping by shapes.</summary>
public enum ShapeUse
{
    None,

    /// <summary>The triangles are a clipping shape and draw nothing.</summary>
    Shape,

    /// <summary>The triangles show only inside of all current shapes.</summary>
    Inside,

    /// <summary>The triangles end the last shape that began.</summary>
    EndShape,
}
