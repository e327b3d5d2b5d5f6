using System.Globalization;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Makes, copies and deletes the conditions of the level. As events refer to them by their ids, those of deleted ones are used again.</summary>
public sealed class ConditionalEdits(EditorModel editor)
{
    private readonly EditorDocument document = editor.document;

    /// <summary>The condition that the author edited last. 0 if there is none.</summary>
    public int editingId;

    private List<Conditional> conditionals => document.conditionals;

    public Conditional? Find(int id) => conditionals.Find(conditional => conditional.id == id);

    /// <summary>The smallest id, from 1, that no condition has. Events can also refer to a deleted one, if they were copied before.</summary>
    public int GetUniqueId()
    {
        var id = 1;
        while (Find(id) is not null || UsersOf(id).Count > 0 || editor.clipboard.RefersTo(id))
            id++;
        return id;
    }

    public Conditional AddNew(ConditionalType type)
    {
        using var step = new SaveStateScope(editor.history);
        var made = Make(type);
        made.id = GetUniqueId();
        made.tag = TagOf(made.id);
        conditionals.Add(made);
        Tell();
        return made;
    }

    /// <summary>Returns the id of a condition of this level that asks the same as one of another level. If there is none, it gets one.</summary>
    public int Take(Conditional other)
    {
        if (conditionals.Find(other.AsksTheSame) is { } known)
            return known.id;
        var copy = other.CopyWithId(GetUniqueId());
        if (copy.tag == TagOf(other.id))
            copy.tag = TagOf(copy.id);
        conditionals.Add(copy);
        Tell();
        return copy.id;
    }

    /// <summary>Puts a copy behind the condition.</summary>
    public void Clone(int id)
    {
        var place = conditionals.FindIndex(conditional => conditional.id == id);
        if (place < 0)
            return;
        using var step = new SaveStateScope(editor.history);
        var copy = conditionals[place].CopyWithId(GetUniqueId());
        copy.description += " " + ZVString.Get("editor.Conditionals.clone");
        conditionals.Insert(place + 1, copy);
        Tell();
    }

    /// <summary>Makes it a condition of another kind, which begins with values of its own.</summary>
    public Conditional ChangeType(Conditional conditional, ConditionalType type)
    {
        using var step = new SaveStateScope(editor.history);
        var made = Make(type);
        (made.id, made.tag) = (conditional.id, conditional.tag);
        // A text that the author never wrote describes the old kind.
        made.description = conditional.description == conditional.ToString() ? made.ToString()! : conditional.description;
        conditionals[conditionals.IndexOf(conditional)] = made;
        Tell();
        return made;
    }

    public List<LevelEventControl_Base> UsersOf(int id) =>
        document.eventControls.FindAll(block => !block.isBase && block.levelEvent.HasConditional(id) is not null);

    /// <summary>Deletes the condition and takes it from all events.</summary>
    public void Delete(int id)
    {
        using var step = new SaveStateScope(editor.history);
        foreach (var block in UsersOf(id))
            Attach(block, id, null, state: null);
        conditionals.RemoveAll(conditional => conditional.id == id);
        Tell();
    }

    /// <param name="block">The event's.</param>
    /// <param name="id">Of one of the level's conditions.</param>
    /// <param name="gid">Of one that every level has, or null.</param>
    /// <param name="state">Whether the event gets it in its negated form. Null takes it away.</param>
    public void Attach(LevelEventControl_Base block, int id, string? gid, bool? state) =>
        editor.events.Change(block, levelEvent => levelEvent.SetConditional(id, gid, state));

    public void Tell() => document.Tell(EditorChange.Settings);

    public static string TagOf(int id) => id.ToString(CultureInfo.InvariantCulture);

    private static Conditional Make(ConditionalType type)
    {
        var made = ConditionalInfo.Of(type.ToString())!.NewConditional();
        // The first of all languages is one that the game doesn't speak.
        if (made is Conditional_Language language)
            language.languageName = ZVString.AvailableLanguages.FirstOrDefault();
        return made;
    }
}
