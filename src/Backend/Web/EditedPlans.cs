using Backend.Hosting;
using Game.Account.Configuration;

namespace Backend.Web;

/// <summary>Reads the JSON among <see cref="EditedFiles"/> whenever it has changed, and tells whoever writes it of his mistakes, each once.</summary>
internal sealed class EditedPlans(World world)
{
    private readonly Dictionary<string, (string Text, EditedJson Json)> _files = [];

    /// <summary>None where there is no such file; the same as before while it has not changed.</summary>
    public EditedJson? Read(string name)
    {
        if (world.Options.Files?.FindText(name) is not { } text)
            return null;

        if (_files.TryGetValue(name, out var known) && known.Text == text)
            return known.Json;

        var json = new EditedJson(name, text, EditedFormats.All[name]);
        foreach (var mistake in json.Mistakes)
            world.Options.Report(mistake, null);

        _files[name] = (text, json);
        return json;
    }
}
