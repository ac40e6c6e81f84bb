using Engine;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Account.Configuration;

/// <summary>How a JSON file is written that people edit, and what a mistake in it takes along.</summary>
/// <param name="Type">The message that the file holds.</param>
public sealed record EditedFormat(MessageDescriptor Type)
{
    /// <summary>The one field of the message that is the whole file, for files that are a list or a map; none when the file is the message.</summary>
    public string? Only { get; init; }

    /// <summary>Names are the same in capitals, also those in its maps.</summary>
    public bool IgnoresCase { get; init; }

    /// <summary>What lists and maps go on without when it has a mistake. Anywhere else, a mistake makes the whole file useless.</summary>
    public IReadOnlyList<MessageDescriptor> Entries { get; init; } = [];

    /// <summary>Names that the message does not know are told, and everything beside them holds.</summary>
    public bool SkipsUnknownNames { get; init; }

    /// <summary>They find names of things that the game does not have, which count like names that the message does not know.</summary>
    public IReadOnlyList<EditedCheck> Checks { get; init; } = [];

    /// <summary>Finds mistakes between parts of a file, such as two with one id. They are told, and all of the file holds.</summary>
    public Func<IMessage, IReadOnlyList<EditedCheck>>? CheckParts { get; init; }
}

/// <summary>Knows what messages of a type may say, beyond how they are written.</summary>
/// <param name="Type">None for all messages.</param>
/// <param name="Find">What is wrong with one that reads well.</param>
public sealed record EditedCheck(MessageDescriptor? Type, Func<IMessage, IEnumerable<EditedMistake>> Find)
{
    public static EditedCheck Of<T>(Func<T, IEnumerable<EditedMistake>> find) where T : IMessage<T>, new() => new(new T().Descriptor, message => find((T)message));

    /// <summary>Finds messages with a key that another one before them has. It remembers the keys, and so is good for a single file.</summary>
    /// <param name="field">The number of the field that holds the key.</param>
    public static EditedCheck Once<T, TKey>(int field, Func<T, TKey> findKey, Func<T, string> describe) where T : IMessage<T>, new()
    {
        var keys = new HashSet<TKey>();
        return Of<T>(message => keys.Add(findKey(message)) ? [] : [new EditedMistake(field, describe(message))]);
    }
}

/// <summary>Something that a message cannot mean.</summary>
/// <param name="Field">The number of the field that says it.</param>
/// <param name="Text">A sentence for whoever has written it.</param>
public sealed record EditedMistake(int Field, string Text)
{
    private const int LongestList = 50;

    /// <summary>Where the field is a map, the key of the entry that says it.</summary>
    public string? Entry { get; init; }

    /// <inheritdoc cref="Spelling.Hint"/>
    public static string Hint(string name, IEnumerable<string> known) => Spelling.Hint(name, known);

    /// <summary>There is nothing of this name.</summary>
    /// <param name="kind">What it should be.</param>
    /// <param name="known">What there is.</param>
    public static EditedMistake Unknown(int field, string kind, string name, IEnumerable<string> known)
    {
        string[] names = [.. known.Where(static one => one.Length > 0)];
        var (mistake, hint) = ($"there is no {kind} \"{name}\"", Spelling.Hint(name, names));
        return new EditedMistake(field, hint.Length > 1 || names.Length is 0 or > LongestList ? mistake + hint : $"{mistake}, only {string.Join(", ", names)}.");
    }
}
