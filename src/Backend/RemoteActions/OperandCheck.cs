/*
 * Checks one operation of a criterion, given as a list of tokens, and collects its mistakes. Find
 * first sends each token through FindMistakes, which tells operands apart by their beginning and
 * passes field paths to CheckValue and FindStranger. It then checks the literals by the operand
 * beside them, since only that tells whether a literal is a time, an animal or a test. The
 * sequences are lazy, so most checks run when the caller enumerates them.
 */
using System.Globalization;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Google.Protobuf.Reflection;

namespace Backend.RemoteActions;

/// <summary>Finds operands that do not exist. A criterion with such an operand would hold for all players, or for none.</summary>
/// <param name="field">The number of the field with the criterion.</param>
/// <param name="isOnServer">True if the server evaluates the criterion. It knows fewer operands than clients.</param>
internal sealed class OperandCheck(KnownNames names, int field, bool isOnServer = false)
{
    private const string AnimalPrefix = "char_";

    /// <summary>First characters of operands and operators. All other texts are literal values.</summary>
    private const string Flags = "!~*$";

    /// <summary>Operands whose values are ids of animals.</summary>
    private static readonly string[] AnimalOperands = ["~player_char.selected.name", "~player_inventory.selectedCharId", "*player_inventory.characters"];

    private const string TestOperand = "*player.ab_tests", TimeOperand = "!system.timestamp";

    private static readonly string[] OnlyInPrograms = ["!counter.", "!system.platform", "!system.bundle"];

    private IReadOnlyCollection<string> Fields { get; } = isOnServer ? [.. AccountFields.Names] : names.Fields;

    public IEnumerable<EditedMistake> Find(IReadOnlyList<string> operation)
    {
        var mistakes = operation.SelectMany(FindMistakes);
        // Literals are not compared with names here: beside a list of animals, a length such as 3
        // would be reported as an unknown animal.
        if (operation.Contains("$LENGTH"))
            return mistakes;

        var plain = operation.Where(static token => token.Length > 0 && !Flags.Contains(token[0], StringComparison.Ordinal));
        if (operation.Contains(TimeOperand) && plain.Any(static token => double.TryParse(token, CultureInfo.InvariantCulture, out var number) && !NumberCheck.IsTime(number)))
            mistakes = mistakes.Append(new EditedMistake(field, $"\"{TimeOperand}\" is in Unix seconds, and not in milliseconds."));

        // Except also drops duplicates, so an unknown name is reported once. For tests, the part
        // before the colon counts: "shop:b" is looked up as "shop".
        if (operation.Intersect(AnimalOperands).Any())
            mistakes = mistakes.Concat(plain.Except(names.Animals).Select(name => Unknown("animal", name, names.Animals)));
        else if (operation.Contains(TestOperand))
            mistakes = mistakes.Concat(plain.Select(static group => group.Split(':')[0]).Except(names.Tests).Select(name => Unknown("A/B test", name, names.Tests)));

        return mistakes;
    }

    /// <summary>
    /// The first match wins: on the server, an operand that starts with "!counter." gets only the
    /// first mistake, and its event is not checked.
    /// </summary>
    private IEnumerable<EditedMistake> FindMistakes(string operand) => operand switch
    {
        _ when isOnServer && OnlyInPrograms.Any(start => operand.StartsWith(start, StringComparison.Ordinal)) => [new EditedMistake(field, $"\"{operand}\" is known to rules, and not to journeys.")],
        ['~', .. var name] => CheckValue(name),
        ['*', .. var name] when !AccountFields.ListNames.Contains(name) => [Unknown("list", name, AccountFields.ListNames)],
        _ when CriteriaFieldFetcher.FindCountedEvent(operand) is { } name => names.CheckEvent(field, name),
        _ => [],
    };

    private IEnumerable<EditedMistake> CheckValue(string name)
    {
        // A known name that ends in a dot covers all names that start with it; others must match
        // exactly, including case.
        if (Fields.Any(known => known == name || (known.EndsWith('.') && name.StartsWith(known, StringComparison.Ordinal))))
            yield break;

        // A path needs a root and at least one field, so a lone "gold" that is not a known field
        // fails here. FindStranger gets the path without its root, whose type is already found.
        if (name.Split('.') is not [var root, _, ..] path || AccountFields.FindType(root) is not { } type)
            yield return Unknown("field", name, Fields);
        else if (root.StartsWith(AnimalPrefix, StringComparison.Ordinal) && !names.Animals.Contains(root[AnimalPrefix.Length..]))
            yield return Unknown("animal", root[AnimalPrefix.Length..], names.Animals);
        else if (FindStranger(path.Skip(1), type) is { } mistake)
            yield return mistake;
    }

    /// <summary>Finds the first unknown field on a path through nested messages, as criteria write it.</summary>
    private EditedMistake? FindStranger(IEnumerable<string> path, MessageDescriptor? type)
    {
        FieldDescriptor? last = null;
        foreach (var name in path)
        {
            var fields = type?.Fields.InDeclarationOrder() ?? [];
            last = fields.FirstOrDefault(field => field.JsonName.Equals(name, StringComparison.OrdinalIgnoreCase));
            if (last == null)
                return Unknown("field", name, fields.Select(static field => field.JsonName));

            // Only a single message can be entered. After a number, text or list the type is null,
            // so in "a.b.c" with a number b, c finds no fields and is reported.
            type = last is { IsRepeated: false, FieldType: FieldType.Message } ? last.MessageType : null;
        }

        // A path must end in a single plain value, not at a list or a message.
        return last is { IsRepeated: true } or { FieldType: FieldType.Message } ? new EditedMistake(field, $"\"{last.JsonName}\" is neither a number nor a text.") : null;
    }

    private EditedMistake Unknown(string kind, string name, IEnumerable<string> known) => EditedMistake.Unknown(field, kind, name, known);
}
