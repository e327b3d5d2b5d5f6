namespace Zomvara.Engine;

/// <summary>What free triangles have to do with the shapes that cut out others.</summary>
public enum ShapeUse
{
    None,

    /// <summary>They are a shape and draw nothing.</summary>
    Shape,

    /// <summary>They show only where the shapes are.</summary>
    Inside,

    /// <summary>The shape that began last is taken away again.</summary>
    EndShape,
}
