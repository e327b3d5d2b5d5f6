using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Position, rotation and scale of an object relative to its parent. One unit is one logical pixel: x right, y up, z away from the camera.
/// </summary>
public class Transform : Component
{
    /// <summary>Made for the first child. Most objects have none, and each one is looked at in every frame.</summary>
    private List<Transform>? children;
    private Vector3 position_ = Vector3.Zero;
    private Vector3 scale_ = Vector3.One;
    private Vector3 euler_ = Vector3.Zero;
    private Quaternion rotation_ = Quaternion.Identity;
    private Matrix4x4 world = Matrix4x4.Identity;
    private bool worldIsOld = true;

    /// <summary>The last shake of the position, and the place around which it goes.</summary>
    internal Tween? shake;
    internal Vector3 shakenPlace;

    /// <summary>Ends what else moves it out of its place. Each shake calls this as it begins.</summary>
    public Action? settle;

    public Transform? parent { get; private set; }
    public int childCount => children?.Count ?? 0;

    /// <summary>
    /// Grows with each change of the position in the world. Code that caches something derived from it compares this number.
    /// </summary>
    public int version { get; private set; }

    public Vector3 localPosition
    {
        get => position_;
        set
        {
            if (position_ == value)
                return;
            position_ = value;
            MarkMoved();
            LocalPositionWasSet();
        }
    }

    /// <summary>The local position without the shake that may be running.</summary>
    public Vector3 steadyPosition => shake is { isActive: true } ? shakenPlace : position_;

    public Vector3 localScale
    {
        get => scale_;
        set
        {
            if (scale_ == value)
                return;
            scale_ = value;
            MarkMoved();
        }
    }

    /// <summary>The rotation in degrees around x, y and z. Values are kept as they were set: 720 stays 720.</summary>
    public Vector3 localEulerAngles
    {
        get => euler_;
        set
        {
            if (euler_ == value)
                return;
            euler_ = value;
            rotation_ = FromEuler(value);
            MarkMoved();
        }
    }

    public Quaternion localRotation
    {
        get => rotation_;
        set
        {
            rotation_ = Quaternion.Normalize(value);
            euler_ = ToEuler(rotation_);
            MarkMoved();
        }
    }

    public Vector3 position
    {
        get => worldMatrix.Translation;
        set => localPosition = parent is null ? value : parent.InverseTransformPoint(value);
    }

    public Quaternion rotation
    {
        get => parent is null ? rotation_ : Quaternion.Normalize(parent.ToWorldRotation(rotation_));
        set => localRotation = parent is null ? value : parent.ToLocalRotation(value);
    }

    public Vector3 eulerAngles
    {
        get => parent is null ? euler_ : ToEuler(rotation);
        set
        {
            if (parent is null)
                localEulerAngles = value;
            else
                rotation = FromEuler(value);
        }
    }

    /// <summary>The scale in the world, without shear.</summary>
    public Vector3 lossyScale => parent is null ? scale_ : parent.lossyScale * scale_;

    public float x
    {
        get => position_.X;
        set => localPosition = position_ with { X = value };
    }
    public float y
    {
        get => position_.Y;
        set => localPosition = position_ with { Y = value };
    }
    public float z
    {
        get => position_.Z;
        set => localPosition = position_ with { Z = value };
    }

    /// <summary>The rotation around z, in degrees counter-clockwise.</summary>
    public float angle
    {
        get => euler_.Z;
        set => localEulerAngles = euler_ with { Z = value };
    }

    public ref readonly Matrix4x4 worldMatrix
    {
        get
        {
            if (worldIsOld)
                UpdateWorld();
            return ref world;
        }
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, worldMatrix);

    public Vector3 TransformVector(Vector3 local) => Vector3.TransformNormal(local, worldMatrix);

    /// <summary>Converts a point of the world to a local one. On an axis with scale 0, the result is 0.</summary>
    public Vector3 InverseTransformPoint(Vector3 point)
    {
        var way = (parent?.InverseTransformPoint(point) ?? point) - position_;
        if (!rotation_.IsIdentity)
            way = Vector3.Transform(way, Quaternion.Conjugate(rotation_));
        return Ratio(way, scale_);
    }

    public Transform GetChild(int index) => children![index];

    /// <summary>Finds a child by name, or by a path of names separated by "/", active or not.</summary>
    public Transform? Find(string path)
    {
        var slash = path.IndexOf('/');
        var first = slash < 0 ? path : path[..slash];
        for (var i = 0; i < childCount; i++)
            if (GetChild(i) is var c && c.gameObject.name == first)
                return slash < 0 ? c : c.Find(path[(slash + 1)..]);
        return null;
    }

    /// <summary>Gives the object another parent, or none. It keeps its position in the world, or else its local values.</summary>
    public void SetParent(Transform? newParent, bool keepWorldPlace = true)
    {
        if (newParent == parent || gameObject.Destroyed)
            return;
        for (var t = newParent; t is not null; t = t.parent)
            if (t == this)
                throw new InvalidOperationException($"\"{name}\" cannot hang under itself");
        var (place, turn, size) = keepWorldPlace ? (position, rotation, lossyScale) : default;
        Detach();
        parent = newParent;
        if (newParent is not null)
            (newParent.children ??= []).Add(this);
        if (keepWorldPlace)
        {
            position = place;
            // Setting an unchanged local position calls no hook, but it can mean another place under the new parent.
            LocalPositionWasSet();
            rotation = turn;
            localScale = Ratio(size, newParent?.lossyScale ?? Vector3.One);
        }
        MarkMoved();
        newParent?.ChildrenChanged();
        gameObject.ParentChanged(newParent);
        ParentWasSet();
    }

    /// <summary>The place among the children of the parent.</summary>
    public int siblingIndex => parent?.children!.IndexOf(this) ?? 0;

    public void SetSiblingIndex(int index)
    {
        if (parent is null)
            return;
        parent.children!.Remove(this);
        parent.children.Insert(Math.Clamp(index, 0, parent.children.Count), this);
        parent.ChildrenChanged();
    }

    public void SetAsFirstSibling() => SetSiblingIndex(0);

    public void SetAsLastSibling() => SetSiblingIndex(int.MaxValue);

    public static Quaternion FromEuler(Vector3 degrees)
    {
        if (degrees == Vector3.Zero)
            return Quaternion.Identity;
        var r = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(r.Y, r.X, r.Z);
    }

    public static Vector3 ToEuler(Quaternion q)
    {
        var sin = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        var pitch = MathF.Asin(sin);
        var yaw = MathF.Atan2(2 * (q.X * q.Z + q.W * q.Y), 1 - 2 * (q.X * q.X + q.Y * q.Y));
        var roll = MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        return new Vector3(pitch, yaw, roll) * (180 / MathF.PI);
    }

    /// <summary>The position was set from outside. For derived transforms that calculate it from other values.</summary>
    protected virtual void LocalPositionWasSet() { }

    protected virtual void ParentWasSet() { }

    /// <summary>The object's own position, rotation or scale has changed, and not a parent's. Called very often.</summary>
    protected virtual void WasMoved() { }

    /// <summary>A child was added, removed or moved in the order.</summary>
    protected virtual void ChildrenChanged() { }

    /// <summary>Sets the position without telling <see cref="LocalPositionWasSet"/>.</summary>
    protected void PlaceAt(Vector3 local)
    {
        if (position_ == local)
            return;
        position_ = local;
        MarkMoved();
    }

    internal void Detach()
    {
        var old = parent;
        old?.children!.Remove(this);
        old?.ChildrenChanged();
        parent = null;
    }

    private static Vector3 Ratio(Vector3 a, Vector3 b) => new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);

    /// <summary>Converts a local rotation below this object to one in the world.</summary>
    private Quaternion ToWorldRotation(Quaternion inner)
    {
        var turn = rotation_ * Mirrored(inner);
        return parent?.ToWorldRotation(turn) ?? turn;
    }

    private Quaternion ToLocalRotation(Quaternion outer) =>
        Mirrored(Quaternion.Conjugate(rotation_) * (parent?.ToLocalRotation(outer) ?? outer));

    /// <summary>Reverses a rotation as far as this object is mirrored by a negative scale.</summary>
    private Quaternion Mirrored(Quaternion turn)
    {
        var (x, y, z) = (MathF.CopySign(1, scale_.X), MathF.CopySign(1, scale_.Y), MathF.CopySign(1, scale_.Z));
        return new Quaternion(turn.X * y * z, turn.Y * x * z, turn.Z * x * y, turn.W);
    }

    private void MarkMoved()
    {
        WasMoved();
        MarkOld();
    }

    private void MarkOld()
    {
        version++;
        // If this matrix is out of date already, those of all children are too.
        if (worldIsOld)
            return;
        worldIsOld = true;
        if (children is not null)
            foreach (var c in children)
                c.MarkOld();
    }

    private void UpdateWorld()
    {
        Matrix4x4 turned;
        if (rotation_.IsIdentity)
            turned = Matrix4x4.Identity;
        else if (euler_.X == 0 && euler_.Y == 0)
            turned = Matrix4x4.CreateRotationZ(euler_.Z * (MathF.PI / 180));
        else
            turned = Matrix4x4.CreateFromQuaternion(rotation_);
        var local = Matrix4x4.Create(turned.X * scale_.X, turned.Y * scale_.Y, turned.Z * scale_.Z, new Vector4(position_, 1));
        world = parent is null ? local : local * parent.worldMatrix;
        worldIsOld = false;
    }
}
