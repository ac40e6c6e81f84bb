using System.Diagnostics.CodeAnalysis;

namespace Game.Platform.Assets;

/// <summary>Templates that are published together, such as effects for the weather at home, each under a name that the game asks for.</summary>
public sealed partial class GameTemplatesConfig : DataAsset, IAssetDataGroup
{
    [Field] public Dictionary<string, SceneObject> Templates { get; private set; } = [];

    /// <summary>Scenes that take the place of the program's own, by the names of those.</summary>
    [Field] public Dictionary<string, SceneContent> Scenes { get; private set; } = [];
}

/// <summary>Finds published templates. What asks for one follows when it comes.</summary>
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

    /// <summary>What the published scene is called that takes the place of one of the program's own; none where there is no such scene.</summary>
    public string? FindScene(string name) => _config.Value is var config && config.Exists() && config.Scenes.TryGetValue(name, out var scene) ? scene.Name : null;
}
