/*
 * Measures how fast the XNA sprite batch draws the scene that GraphicsSprites describes, as a
 * yardstick. The static Draw creates the game, runs one frame to set it up, and lets
 * GraphicsSprites.Rate call back with a time for each further frame. The callback stores that time
 * in a field, from which the overridden Draw takes the sprites' places, and the rate goes out
 * through Child.Answer.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;
using Texture2D = Microsoft.Xna.Framework.Graphics.Texture2D;

namespace Zomvara.Bench;

/// <summary>Draws the same sprites with the sprite batch of another framework.</summary>
public sealed class SpriteBatchYardstick : Microsoft.Xna.Framework.Game
{
    private readonly Texture2D[] pictures = new Texture2D[GraphicsSprites.Pictures];
    private readonly uint[] pixel = new uint[1];
    private SpriteBatch batch = null!;
    private float seconds;

    public static void Draw(bool finished)
    {
        using var game = new SpriteBatchYardstick();
        // The first frame also creates the graphics device and calls LoadContent, so neither is
        // part of the measured frames.
        game.RunOneFrame();
        Child.Answer(
            GraphicsSprites.Rate(seconds =>
            {
                game.seconds = seconds;
                game.Tick();
                // Reading a pixel is the only way here to wait until everything is drawn.
                if (finished)
                    game.GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), game.pixel, 0, 1);
            })
        );
    }

    private SpriteBatchYardstick()
    {
        // The manager registers itself with the game, so no reference is kept. Waiting for the
        // display would cap the rate.
        _ = new GraphicsDeviceManager(this)
        {
            PreferredBackBufferWidth = GraphicsSprites.Width,
            PreferredBackBufferHeight = GraphicsSprites.Height,
            SynchronizeWithVerticalRetrace = false,
        };
        // With a fixed time step, Tick would wait until the next step is due.
        IsFixedTimeStep = false;
    }

    protected override void LoadContent()
    {
        batch = new SpriteBatch(GraphicsDevice);
        for (var i = 0; i < pictures.Length; i++)
        {
            pictures[i] = new Texture2D(GraphicsDevice, GraphicsSprites.Side, GraphicsSprites.Side);
            // Pixels are stored row by row, so with a side of 4, index 6 is column 2 in row 1.
            pictures[i]
                .SetData(
                    Enumerable
                        .Range(0, GraphicsSprites.Side * GraphicsSprites.Side)
                        .Select(p => GraphicsSprites.Pixel(i, p % GraphicsSprites.Side, p / GraphicsSprites.Side))
                        .ToArray()
                );
        }
    }

    protected override void Draw(GameTime gameTime)
    {
        GraphicsDevice.Clear(Color.Black);
        batch.Begin(SpriteSortMode.Deferred, BlendState.AlphaBlend, SamplerState.PointClamp);
        for (var i = 0; i < GraphicsSprites.Sprites; i++)
        {
            var place = GraphicsSprites.Place(i, seconds);
            // Neighbouring sprites share a picture, so the batch rarely changes textures: with 100
            // sprites and 4 pictures, sprite 30 takes picture 1. The sprite count must be
            // divisible by the number of pictures, or the index could run past the end. Y is
            // turned over because the batch counts from the top: a place at 0 touches the bottom
            // edge.
            batch.Draw(
                pictures[i / (GraphicsSprites.Sprites / pictures.Length)],
                new Vector2(place.X, GraphicsSprites.Height - GraphicsSprites.Side - place.Y),
                Color.White
            );
        }
        // In deferred mode, the sprites are only sent to the device here.
        batch.End();
    }
}
