using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protos;

namespace Game.Account.Configuration;

/// <summary>Finds an entry without the name that all others of its list have, such as a mission without its type. Nothing could refer to it, or show it.</summary>
public static class MissingNameCheck
{
    /// <summary>The number of entries from which on a missing name is no coincidence.</summary>
    private const int ShortestList = 3;

    /// <summary>The field for the entry above in a tree. The first entry is the root, and has none.</summary>
    private const string Parent = "parent";

    private static readonly string[] Names = ["id", "key", "type", "name", "kind", "charId", "weaponId", "attributeId", "missionId", Parent];

    /// <summary>Messages for which a type means something only in some cases.</summary>
    private static readonly MessageDescriptor[] Exceptions = [Reward.Descriptor, DataOffer.Descriptor];

    /// <summary>Creates the check for all types of messages.</summary>
    public static EditedCheck Create() => new(null, static message => message.Descriptor.Fields.InDeclarationOrder().SelectMany(list => Find(message, list)));

    private static IEnumerable<EditedMistake> Find(IMessage message, FieldDescriptor list)
    {
        if (!list.IsRepeated || list.IsMap || list.FieldType != FieldType.Message || Exceptions.Contains(list.MessageType))
            yield break;

        IMessage[] entries = [.. ((System.Collections.IEnumerable)list.Accessor.GetValue(message)).Cast<IMessage>()];
        if (entries.Length < ShortestList)
            yield break;

        foreach (var name in list.MessageType.Fields.InDeclarationOrder().Where(IsName))
        {
            int[] nameless = [.. Enumerable.Range(0, entries.Length).Skip(name.JsonName == Parent ? 1 : 0).Where(place => name.Accessor.GetValue(entries[place]) is "").Take(2)];
            if (nameless is [var place])
                yield return new EditedMistake(list.FieldNumber, $"\"{name.JsonName}\" is missing here.") { Entry = $"{place}" };
        }
    }

    private static bool IsName(FieldDescriptor field) =>
        field is { FieldType: FieldType.String, IsRepeated: false } && Names.Contains(field.JsonName);
}
