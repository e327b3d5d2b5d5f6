using System.Numerics;

namespace Zomvara;

/// <summary>
/// Covers and uncovers what a camera sees with a grid of small tiles, ring by ring around a chosen thing. It lies below its camera in the
/// tree of objects.
/// </summary>
public sealed class ZVGameTransition : ZVBase
{
    private const int TileSize = 16;
    private const int TileOrder = 1000;

    /// <summary>After the last tile the caller waits so much longer.</summary>
    private const float RestSeconds = 0.5f;

    /// <summary>Seconds between two rings.</summary>
    public float layerTimeDelay = 0.03f;

    /// <summary>Seconds in which a tile changes from clear to full.</summary>
    public float pieceTransitionDuration = 0.25f;

    /// <summary>The rings run from the outside to the chosen thing.</summary>
    public bool isReversed;

    /// <summary>By column from the left and row from the bottom.</summary>
    public ZVTransitionPiece?[,] transitionPieceArray = new ZVTransitionPiece?[0, 0];
    public int xCorePos;
    public int yCorePos;

    /// <summary>What the camera sees, in units.</summary>
    public float width;
    public float height;

    /// <summary>How long the last wipe takes, in seconds.</summary>
    public float transitionDuration;

    private Camera? camera;
    private string _spriteName = "Places/WipeHeart";

    /// <summary>The sheet whose frames go from clear to full.</summary>
    public string spriteName
    {
        get => _spriteName;
        set
        {
            _spriteName = value;
            foreach (var piece in transitionPieceArray)
                piece?.SetSpriteSheet(value);
        }
    }

    /// <summary>Makes the tiles that are missing.</summary>
    public void CalculateTransitionPieces()
    {
        for (var i = 0; i < transitionPieceArray.GetLength(0); i++)
        for (var j = 0; j < transitionPieceArray.GetLength(1); j++)
            transitionPieceArray[i, j] ??= MakePiece(i, j);
    }

    /// <param name="selectable">The thing in the middle of the rings.</param>
    /// <param name="isReverting">The tiles uncover what they covered.</param>
    public void PlayTransition(Component? selectable, bool isReverting)
    {
        if (!selectable.Exists() || camera is null)
            return;
        CalculateTransitionPieces();
        var (columns, rows) = (transitionPieceArray.GetLength(0), transitionPieceArray.GetLength(1));
        var way = camera.transform.position - selectable.transform.position;
        xCorePos = Math.Clamp((int)MathF.Round((width / 2 - way.X) / TileSize), 0, columns - 1);
        yCorePos = Math.Clamp((int)MathF.Round((height / 2 - way.Y) / TileSize), 0, rows - 1);
        var reach = Math.Max(Math.Max(xCorePos, columns - xCorePos), Math.Max(yCorePos, rows - yCorePos));
        transitionDuration = layerTimeDelay * (reach - 1) + pieceTransitionDuration + RestSeconds;
        for (var i = 0; i < columns; i++)
        for (var j = 0; j < rows; j++)
        {
            var ring = Math.Max(Math.Abs(i - xCorePos), Math.Abs(j - yCorePos));
            var delay = layerTimeDelay * (isReversed ? reach - ring : ring);
            transitionPieceArray[i, j]!.AnimateLineal(pieceTransitionDuration, delay, isReverting);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        camera = gameObject.GetComponentInParent<Camera>();
        if (camera is null)
            return;
        height = 2 * camera.orthographicSize;
        width = height * camera.TargetAspect;
        var (columns, rows) = ((int)(width / TileSize) + 1, (int)(height / TileSize) + 1);
        transitionPieceArray = new ZVTransitionPiece?[columns, rows];
        transform.position = new Vector3(
            camera.transform.position.X - columns * TileSize / 2f,
            camera.transform.position.Y - rows * TileSize / 2f,
            transform.position.Z
        );
        CalculateTransitionPieces();
    }

    private ZVTransitionPiece MakePiece(int column, int row) =>
        GameObject.Assemble(() =>
        {
            // A tile hangs from its upper left corner.
            var tile = new GameObject("Tile", transform)
            {
                layer = gameObject.layer,
                transform = { localPosition = new Vector3(column * TileSize, (row + 1) * TileSize, 0) },
            };
            var piece = tile.AddComponent<ZVTransitionPiece>();
            piece.sprite = tile.AddComponent<SheetSprite>();
            piece.sprite.sortingLayer = SortingLayer.Foreground;
            piece.sprite.sortingOrder = TileOrder;
            piece.SetSpriteSheet(spriteName);
            return piece;
        });
}
