using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Hosting;
using Game.Account.RemoteActions;

namespace Backend.RemoteActions;

/// <summary>Reads the files of the rules whenever they have changed, and tells whoever writes them of his mistakes, each once.</summary>
internal sealed class RuleFiles(World world)
{
    private static readonly JsonDocumentOptions Reading = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip, AllowDuplicateProperties = false };

    private readonly Dictionary<string, RuleFile> _files = [];

    /// <summary>None where there is no such file.</summary>
    public RuleFile? Read(string name)
    {
        if (world.Options.Files?.FindText(name) is not { } text)
            return null;

        if (_files.TryGetValue(name, out var known) && known.Text == text)
            return known;

        return _files[name] = Read(name, text);
    }

    private RuleFile Read(string name, string text)
    {
        try
        {
            var content = JsonNode.Parse(text, documentOptions: Reading);
            if (RulesCheck.FindMistakes(ApiConfig.Parse(text)).ToList() is { Count: > 0 } mistakes)
                world.Options.Report(name, new InvalidDataException(string.Join("; ", mistakes)));

            return new RuleFile(text, content);
        }
        catch (JsonException mistake)
        {
            world.Options.Report(name, mistake);
            return new RuleFile(text, null);
        }
    }
}

/// <param name="Content">None while the text is no JSON.</param>
internal sealed record RuleFile(string Text, JsonNode? Content);
