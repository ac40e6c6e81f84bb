namespace Game.Match.Arena;

/// <summary>Knows what the sockets of each scene hold in the current variation.</summary>
public sealed class SocketSwapperManager
{
    private readonly ActiveKits<SocketKitSpec> _activeSocketKits = new();

    public void AddActiveSocketKit(string scenePath, SocketKitSpec socketKit) => _activeSocketKits.Add(scenePath, socketKit);

    public void ClearActiveSocketKits() => _activeSocketKits.Clear();

    /// <summary>What the first of a scene's kits that knows a socket puts there.</summary>
    public SceneObject? GetSocketOverride(string scenePath, string sourceTemplateGuid)
    {
        foreach (var kit in _activeSocketKits.Of(scenePath))
        {
            var template = GetSocketOverride(sourceTemplateGuid, kit);
            if (template.Exists())
                return template;
        }

        return null;
    }

    public static SceneObject? GetSocketOverride(string sourceTemplateGuid, SocketKitSpec? socketKit) =>
        sourceTemplateGuid.Length > 0 && socketKit.Exists() && socketKit.Contains(sourceTemplateGuid) ? socketKit[sourceTemplateGuid] : null;
}
