using Engine;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Account.Configuration;

/// <summary>The format of a JSON file that people edit, and how much of the file a mistake makes unusable.</summary>
/// <param name="Type">The type of message that the file contains.</param>
public sealed record EditedFormat(MessageDescriptor Type)
{
    /// <summary>For files that contain just a list or a map: the message's field
    /// that holds it. Null if the file contains the whole message.</summary>
    public string? Only { get; init; }

    /// <summary>True if field names and map keys are case-insensitive.</summary>
    public bool IgnoresCase { get; init; }

    /// <summary>Types of list and map entries that are dropped alone if they contain
    /// a mistake. A mistake elsewhere makes the whole file unusable.</summary>
    public IReadOnlyList<MessageDescriptor> Entries { get; init; } = [];

    /// <summary>True if unknown fields are reported but otherwise ignored.</summary>
    public bool SkipsUnknownNames { get; init; }

    /// <summary>Checks of references to things in the game. A mistake counts like an unknown field.</summary>
    public IReadOnlyList<EditedCheck> Checks { get; init; } = [];

    /// <summary>True to keep entries with mistakes, without their unreadable fields. No program may use such content.</summary>
    internal bool KeepsMistakes { get; init; }

    /// <summary>Creates checks across the whole file, for instance for duplicate ids. Their mistakes are reported, but the file
    /// stays usable. The message also contains the entries with mistakes, so that no reference to them is reported.</summary>
    public Func<IMessage, IReadOnlyList<EditedCheck>>? CheckParts { get; init; }
}

/// <summary>A check of the meaning of messages that are syntactically valid.</summary>
/// <param name="Type">The type of message to check; null for all types.</param>
/// <param name="Find">Returns the mistakes in a message.</param>
public sealed record EditedCheck(MessageDescriptor? Type, Func<IMessage, IEnumerable<EditedMistake>> Find)
{
    public static EditedCheck Of<T>(Func<T, IEnumerable<EditedMistake>> find) where T : IMessage<T>, new() => new(new T().Descriptor, message => find((T)message));

    /// <summary>The checks that hold for every file.</summary>
    public static IReadOnlyList<EditedCheck> General { get; } = [NumberCheck.Create(), MissingNameCheck.Create()];

    /// <summary>Finds duplicate keys. The check remembers the keys, so create a new one for each file.</summary>
    /// <param name="field">The number of the field that contains the key.</param>
    public static EditedCheck Once<T, TKey>(int field, Func<T, TKey> findKey, Func<T, string> describe) where T : IMessage<T>, new()
    {
        var keys = new HashSet<TKey>();
        return Of<T>(message => keys.Add(findKey(message)) ? [] : [new EditedMistake(field, describe(message))]);
    }
}

/// <summary>A mistake in the meaning of a message.</summary>
/// <param name="Field">The number of the field with the mistake.</param>
/// <param name="Text">The sentence that is reported to the author of the file.</param>
public sealed record EditedMistake(int Field, string Text)
{
    private const int LongestList = 50;

    /// <summary>For a map, the key of the entry with the mistake; for a list, its index.</summary>
    public string? Entry { get; init; }

    /// <inheritdoc cref="Spelling.Hint"/>
    public static string Hint(string name, IEnumerable<string> known) => Spelling.Hint(name, known);

    /// <summary>A mistake about a name that does not exist.</summary>
    /// <param name="kind">The kind of thing that the name should refer to.</param>
    /// <param name="known">The existing names.</param>
    public static EditedMistake Unknown(int field, string kind, string name, IEnumerable<string> known)
    {
        string[] names = [.. known.Where(static one => one.Length > 0)];
        var (mistake, hint) = ($"there is no {kind} \"{name}\"", Spelling.Hint(name, names));
        return new EditedMistake(field, hint.Length > 1 || names.Length is 0 or > LongestList ? mistake + hint : $"{mistake}, only {string.Join(", ", names)}.");
    }
}
