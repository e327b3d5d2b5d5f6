/*
 * Checks that resources are read from the content folder alone and that a texture out of use is
 * released and later read from its file again. Each test fills a temporary folder, starts a small
 * game on it and deletes the folder at the end. The game is declared inside the try block, so it
 * is disposed before the finally block deletes its files.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class ResourcesTests : SmallScreen
{
    [Fact]
    public void Names_never_lead_out_of_the_content()
    {
        var outside = Directory.CreateTempSubdirectory("zomvara").FullName;
        try
        {
            var content = Directory.CreateDirectory(Path.Combine(outside, "content")).FullName;
            File.WriteAllText(Path.Combine(outside, "diary.txt"), "secret");
            File.WriteAllText(Path.Combine(content, "list.txt"), "beds");
            using var game = Game(content);
            Assert.Equal("beds", Resources.LoadText("list"));
            // The diary does exist, so null means refused and not merely missing. The absolute
            // path needs its own check, because Path.Combine drops the content folder when the
            // second part is absolute.
            Assert.Null(Resources.LoadText("../diary"));
            Assert.Null(Resources.LoadText(Path.Combine(outside, "diary")));
        }
        finally
        {
            Headless.DeleteFolder(outside);
        }
    }

    [Fact]
    public void A_picture_that_nobody_sees_for_long_is_read_again()
    {
        var content = Directory.CreateTempSubdirectory("zomvara").FullName;
        try
        {
            var file = Path.Combine(content, "box.png");
            GraphicsDevice.SavePng(Square(4, Color.red), file);
            using var game = Game(content, pictures: true);
            Looking();
            var box = Box(Color.white, 0, 0, texture: Resources.LoadTexture("box"));
            game.Frame();
            // The file now differs from the loaded texture, so the colour on the screen tells
            // whether the picture was read again.
            GraphicsDevice.SavePng(Square(4, Color.blue), file);

            for (var i = 0; i < 4; i++)
            {
                GraphicsDevice.FreeUnseen();
                game.Frame();
                // Drawn in every frame, the texture outlives all four calls of FreeUnseen and
                // stays red.
                Assert.Equal(Color.red, Pixel(1, 1));
            }
            // A hidden box doesn't draw its texture, so these rounds let it count as unseen. Once
            // the box is back, blue proves a fresh read.
            box.enabled = false;
            for (var i = 0; i < 4; i++)
            {
                GraphicsDevice.FreeUnseen();
                game.Frame();
            }
            box.enabled = true;
            game.Frame();
            Assert.Equal(Color.blue, Pixel(1, 1));
        }
        finally
        {
            Headless.DeleteFolder(content);
        }
    }

    private static Headless Game(string content, bool pictures = false) =>
        new(
            new AppOptions
            {
                title = "Test",
                folderName = "test",
                resourceFolder = content,
                start = () => { },
                width = 16,
                height = 9,
            },
            pictures
        );
}
