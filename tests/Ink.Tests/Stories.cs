using System.Text;
using Xunit;

namespace Zomvara.Ink.Tests;

internal static class Stories
{
    /// <summary>The story of a source that must not have errors.</summary>
    public static Story Compile(string source)
    {
        var messages = new List<InkMessage>();
        var story = Compiler.Compile(source, messages.Add);
        Assert.True(story is not null, string.Join('\n', messages));
        return story;
    }

    /// <summary>All lines, then the choices as "[one|two]", then the lines behind the chosen one, and so on. Errors stand in their place.</summary>
    public static string Play(Story story, params int[] choices)
    {
        var text = new StringBuilder();
        story.OnMessage = message => text.Append($"<{message.Text}>");
        for (var turn = 0; ; turn++)
        {
            while (story.CanContinue)
            {
                var before = text.Length;
                var line = story.Continue();
                text.Insert(before, line.Replace('\n', '/'));
                foreach (var tag in story.CurrentTags)
                    text.Append('#').Append(tag);
            }
            if (story.CurrentChoices.Count > 0)
                text.Append('[').AppendJoin('|', story.CurrentChoices.Select(choice => choice.Text)).Append(']');
            if (turn == choices.Length)
                return text.ToString();
            story.Choose(choices[turn]);
        }
    }
}
