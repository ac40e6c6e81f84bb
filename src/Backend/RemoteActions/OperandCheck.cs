using Backend.Web;
using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Google.Protobuf.Reflection;

namespace Backend.RemoteActions;

/// <summary>Finds operands that nothing stands for, so that their criterion would hold for everybody.</summary>
internal static class OperandCheck
{
    private const int Field = RuleCriterion.OperationFieldNumber;
    private const string AnimalPrefix = "char_";

    public static IEnumerable<EditedMistake> Find(string operand, KnownNames names) => operand switch
    {
        ['~', .. var name] => CheckValue(name, names),
        ['*', .. var name] when !AccountFields.ListNames.Contains(name) => [Unknown("list", name, AccountFields.ListNames)],
        _ when CriteriaFieldFetcher.FindCountedEvent(operand) is { } name => names.CheckEvent(Field, name),
        _ => [],
    };

    private static IEnumerable<EditedMistake> CheckValue(string name, KnownNames names)
    {
        if (names.Fields.Any(known => known == name || (known.EndsWith('.') && name.StartsWith(known, StringComparison.Ordinal))))
            yield break;

        if (name.Split('.') is not [var root, _, ..] path || AccountFields.FindType(root) is not { } type)
            yield return Unknown("field", name, names.Fields);
        else if (root.StartsWith(AnimalPrefix, StringComparison.Ordinal) && !names.Animals.Contains(root[AnimalPrefix.Length..]))
            yield return Unknown("animal", root[AnimalPrefix.Length..], names.Animals);
        else if (FindStranger(path.Skip(1), type) is { } mistake)
            yield return mistake;
    }

    /// <summary>Follows a path through messages, as criteria do.</summary>
    private static EditedMistake? FindStranger(IEnumerable<string> path, MessageDescriptor? type)
    {
        FieldDescriptor? last = null;
        foreach (var name in path)
        {
            var fields = type?.Fields.InDeclarationOrder() ?? [];
            last = fields.FirstOrDefault(field => field.JsonName.Equals(name, StringComparison.OrdinalIgnoreCase));
            if (last == null)
                return Unknown("field", name, fields.Select(static field => field.JsonName));

            type = last is { IsRepeated: false, FieldType: FieldType.Message } ? last.MessageType : null;
        }

        return last is { IsRepeated: true } or { FieldType: FieldType.Message } ? new EditedMistake(Field, $"\"{last.JsonName}\" is neither a number nor a text.") : null;
    }

    private static EditedMistake Unknown(string kind, string name, IEnumerable<string> known) => EditedMistake.Unknown(Field, kind, name, known);
}
