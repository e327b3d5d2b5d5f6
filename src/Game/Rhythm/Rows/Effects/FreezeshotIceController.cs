using System.Numerics;

namespace Zomvara;

/// <summary>The block of ice around a frozen patient, and its pieces when it bursts.</summary>
public sealed class FreezeshotIceController : ZVBase
{
    private const float FlyDistance = 20;
    private const float FlySeconds = 0.5f;
    private const float EarlySeconds = 0.05f;

    /// <summary>The texture of a character's own ice is often only its white shape. The character must stay visible behind it.</summary>
    private static readonly Color glass = Color.Rgb(0xd6f5dc).WithAlpha(0.5f);

    public Entity iceBlock = null!;
    public EntityCollection[] spriteCollections = [];
    public bool usesCustomSpriteCollection;

    /// <summary>The size of one frame in the texture of a character's own ice, in pixels.</summary>
    public Vector2 size;

    /// <summary>The first sprite is the block, the others are its pieces.</summary>
    public Entity[] sprites = [];
    public Sequence?[] sequences = [];
    private GameObject? customPieces;

    public bool earlyExplosion => game?.currentLevel?.earlyFreezeshotExplosion ?? false;
    public bool noExplosion => game?.currentLevel?.noFreezeshotExplosion ?? false;

    /// <summary>Uses one of the game's own blocks of ice.</summary>
    public void SetupBasic()
    {
        if (usesCustomSpriteCollection || spriteCollections.Length == 0)
            return;
        sprites = spriteCollections[Random.Shared.Next(spriteCollections.Length)].entities;
        iceBlock.sprite.sprite = sprites[0].sprite.sprite;
        iceBlock.sprite.flipX = sprites[0].sprite.flipX;
        iceBlock.sprite.color = sprites[0].sprite.color;
        iceBlock.transform.y = 0;
        sequences = new Sequence?[sprites.Length - 1];
        foreach (var entity in sprites)
            entity.usesOwnShaderData = true;
    }

    /// <summary>Uses the ice of a custom character. Its texture shows the block and then its pieces, from left to right.</summary>
    public void Setup(Texture iceTexture)
    {
        usesCustomSpriteCollection = true;
        var (width, height) = (iceTexture.width, iceTexture.height);
        var count = width % height == 0 && width > height ? width / height : 1;
        size = new Vector2(width / count, height);
        sprites = new Entity[count];
        sprites[0] = iceBlock;
        iceBlock.sprite.flipX = false;
        iceBlock.sprite.color = glass;
        // The game's own block stands on its lower edge. This one has the same middle as the character.
        iceBlock.transform.y = -transform.y;
        // The patient may have had other ice before.
        customPieces?.Destroy();
        if (count > 1)
        {
            customPieces = new GameObject("FreezeshotIceFragments", transform) { transform = { y = -transform.y } };
            sequences = new Sequence?[count - 1];
            for (var i = 1; i < count; i++)
                sprites[i] = RowTemplate.Piece(customPieces.transform, "Fragment" + i, null, iceBlock.sprite.sortingOrder);
        }
        for (var k = 0; k < count; k++)
        {
            sprites[k].usesOwnShaderData = true;
            sprites[k].visible = false;
            sprites[k].sprite.sprite = new Sprite
            {
                name = "ice" + k,
                texture = iceTexture,
                x = (int)size.X * k,
                width = (int)size.X,
                height = (int)size.Y,
                anchor = size / 2,
            };
        }
    }

    public void Explode()
    {
        if (noExplosion || sprites.Length == 0)
            return;
        for (var i = 1; i < sprites.Length; i++)
        {
            // The first piece flies straight up. The directions of the others follow clockwise.
            var (sin, cos) = MathF.SinCos(MathF.PI / 2 - (i - 1) * 2 * MathF.PI / (sprites.Length - 1));
            var piece = sprites[i];
            sequences[i - 1]?.Kill();
            piece.visible = true;
            piece.transform.localPosition = Vector3.Zero;
            piece.sprite.color = iceBlock.sprite.color;
            piece.shaderData.overlayColor = iceBlock.shaderData.overlayColor;
            piece.shaderData.overlayTexturePower = 1;
            var flight = sequences[i - 1] = Sequence.Play(
                s =>
                {
                    s.Append(
                        piece.transform.TweenLocalMove(new Vector3(cos, sin, 0) * FlyDistance, FlySeconds, new() { ease = Ease.OutCirc })
                    );
                    s.Join(piece.sprite.TweenAlpha(0, FlySeconds, new() { ease = Ease.OutSine }));
                },
                new() { target = piece, onComplete = () => piece.visible = false }
            );
            if (earlyExplosion)
                flight.Goto(EarlySeconds);
        }
    }
}
