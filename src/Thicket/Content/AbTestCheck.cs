/*
 * Checks the default groups of A/B tests against the code that reads them. Find sends each test
 * through FindMistake, which treats it as settings in JSON or as a plain name. Settings are
 * compared with the properties of their type; names are compared with the string literals in the
 * game's assemblies. A test yields at most one mistake, since each path returns at the first.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Text.Json;
using Game.Account.Configuration;
using Game.Platform.RemoteSettings;
using Game.Platform.Texts;
using Protos;

namespace Thicket.Content;

/// <summary>Finds misspelt names of A/B tests, and settings in tests that no code reads.</summary>
internal sealed class AbTestCheck
{
    private const int ShortestNameLength = 6;

    private static readonly JsonDocumentOptions Reading = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    private readonly IReadOnlyDictionary<string, Type> _settings;
    /// <summary>
    /// Reading the literals of whole assemblies is put off until a plain name needs them, and then
    /// done once.
    /// </summary>
    private readonly Lazy<HashSet<string>> _words;

    /// <param name="game">The assemblies that read A/B tests.</param>
    public AbTestCheck(IReadOnlyCollection<Assembly> game)
    {
        _settings = AbTestSettingsAttribute.Find(game);
        _words = new Lazy<HashSet<string>>(() => [.. game.SelectMany(FindWords)]);
    }

    /// <summary>
    /// The methods below don't know the entry they work for, so it is filled in here.
    /// </summary>
    public IEnumerable<EditedMistake> Find(ConfigAbTests config) =>
        from test in config.Defaults
        let mistake = FindMistake(test.Key, test.Value)
        where mistake != null
        select mistake with { Entry = test.Key };

    private static EditedMistake Mistake(string text) => new(ConfigAbTests.DefaultsFieldNumber, text);

    /// <summary>Returns all string literals of an assembly, which include the names of the A/B tests that it reads.</summary>
    private static unsafe IEnumerable<string> FindWords(Assembly assembly)
    {
        var words = new List<string>();
        // An assembly without raw metadata contributes no words.
        if (!assembly.TryGetRawMetadata(out var start, out var length))
            return words;

        var reader = new MetadataReader(start, length);
        // Walks the heap of string literals from handle to handle; a nil handle marks its end.
        for (var word = reader.GetNextHandle(default(UserStringHandle)); !word.IsNil; word = reader.GetNextHandle(word))
            words.Add(reader.GetUserString(word));

        // The reader works on a bare pointer, which does not keep the assembly loaded; this does,
        // until the last word is copied.
        GC.KeepAlive(assembly);
        return words;
    }

    private EditedMistake? FindMistake(string test, string group)
    {
        // A group that starts like JSON is checked as such even for an unknown test, though then
        // only its syntax.
        if (_settings.TryGetValue(test, out var type) || group is ['{' or '[', ..])
            return FindMistakeInSettings(group, type);

        // Operators may define tests of their own for offers and rules, so that only a name similar to a known one counts as a mistake.
        if (test.Length < ShortestNameLength || _words.Value.Contains(test))
            return null;

        var unknown = EditedMistake.Unknown(ConfigAbTests.DefaultsFieldNumber, "A/B test", test, _words.Value.Where(static word => word.Length >= ShortestNameLength));
        // The question mark at the end of the text is the sign of a similar name, so rewording
        // EditedMistake.Unknown can silence this check.
        return unknown.Text.EndsWith('?') ? unknown : null;
    }

    private static EditedMistake? FindMistakeInSettings(string text, Type? type)
    {
        try
        {
            using var settings = JsonDocument.Parse(text, Reading);
            if (type == null)
                return null;

            string[] names = [.. type.GetProperties().Select(static property => property.Name)];
            // JsonProperty is a struct, so finding nothing gives a default one, whose value kind
            // is Undefined; the pattern tells the two cases apart. Names match regardless of case.
            if (settings.RootElement.ValueKind == JsonValueKind.Object && settings.RootElement.EnumerateObject().FirstOrDefault(one => !names.Contains(one.Name, StringComparer.OrdinalIgnoreCase)) is { Value.ValueKind: not JsonValueKind.Undefined } unknown)
                return EditedMistake.Unknown(ConfigAbTests.DefaultsFieldNumber, "setting", unknown.Name, names);

            // The result is dropped: reading serves to raise a JsonException for a value that does
            // not fit its property.
            JsonText.Read(settings.RootElement, type);
            return null;
        }
        catch (JsonException exception)
        {
            // A path such as "$.Name" loses its first two characters and becomes "Name". Broken
            // syntax carries no path and gets the general message.
            return Mistake(exception.Path is { Length: > 2 } path ? $"\"{path[2..]}\" cannot have this value." : "this has to be JSON, as in \"{\\\"Name\\\": 1}\".");
        }
    }
}
