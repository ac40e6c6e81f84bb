using Google.Protobuf.Reflection;

namespace Game.Account.Configuration;

/// <summary>How a JSON file is written that people edit, and what a mistake in it takes along.</summary>
/// <param name="type">The message that the file holds.</param>
public sealed class EditedFormat(MessageDescriptor type)
{
    public MessageDescriptor Type => type;

    /// <summary>What lists and maps go on without when it has a mistake. Anywhere else, a mistake makes the whole file useless.</summary>
    public IReadOnlyList<MessageDescriptor> Entries { get; init; } = [];

    /// <summary>Names that the message does not know are told, and everything beside them holds.</summary>
    public bool SkipsUnknownNames { get; init; }
}
