namespace Game.Match.Arena;

/// <summary>Looks up the sockets' content in each scene of the current variation.</summary>
public sealed class SocketSwapperManager
{
    private readonly ActiveKits<SocketKitSpec> _activeSocketKits = new();

    public void AddActiveSocketKit(string scenePath, SocketKitSpec socketKit) => _activeSocketKits.Add(scenePath, socketKit);

    public void ClearActiveSocketKits() => _activeSocketKits.Clear();

    /// <summary>Returns the replacement from the scene's first kit that has one for the socket, or null.</summary>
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
