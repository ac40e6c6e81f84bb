using System.Diagnostics.CodeAnalysis;

namespace Game.Platform.Assets;

/// <summary>Templates that are published together, such as effects for the weather on the home screen. The game looks them up by name.</summary>
public sealed partial class GameTemplatesConfig : DataAsset, IAssetDataGroup
{
    [Field] public Dictionary<string, SceneObject> Templates { get; private set; } = [];

    /// <summary>Scenes that replace the program's own ones, by the names of the replaced scenes.</summary>
    [Field] public Dictionary<string, SceneContent> Scenes { get; private set; } = [];
}

/// <summary>Finds published templates. Bindings that ask for one are updated when it has been loaded.</summary>
public sealed class GameTemplatesAssetGroupManager : BaseAssetGroupManager<GameTemplatesAssetGroupManager>
{
    private readonly Observable<GameTemplatesConfig?> _config = new();

    public override string GetAbTestAssetGroupKey() => "game-templates-config";

    public override async Task LoadAbTestAssetGroup()
    {
        if (IsInvalid())
            return;

        var config = await Load<GameTemplatesConfig>(GetAbTestAssetGroupKey());
        if (config.Exists())
            _config.Value = config;
    }

    public bool TryGetTemplate(string key, [NotNullWhen(true)] out SceneObject? template)
    {
        template = _config.Value is var config && config.Exists() ? config.Templates.GetValueOrDefault(key) : null;
        return template.Exists();
    }

    /// <summary>The name of the published scene that replaces one of the program's own; none if there is no replacement.</summary>
    public string? FindScene(string name) => _config.Value is var config && config.Exists() && config.Scenes.TryGetValue(name, out var scene) ? scene.Name : null;
}
