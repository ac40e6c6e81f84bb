using Game.Match.Network;
using Game.Match.Players;

namespace Game.Match.Animals;

/// <summary>Gives what a special makes the look that fits its owner's skin.</summary>
public sealed partial class DynamicSkinController : Behaviour
{
    [Field] private string _skinObjectKey = "";

    private SceneObject? _cachedSkinTemplate;

    /// <summary>Finds the owner and his look for the thing; call it when both are in the match.</summary>
    public void Setup()
    {
        var player = GetComponent<PlayerController>();
        if (!player.Exists() && GetComponent<IPlayerOwner>() is { } thing)
            player = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(thing.GetOwnerId());

        _cachedSkinTemplate = DynamicSkinAssetGroupManager.Instance.GetAssetDataById(_skinObjectKey, player.Exists() ? player.Profile?.SkinId ?? 0 : 0);
    }

    /// <summary>One more copy of the look.</summary>
    public T? Instantiate<T>() where T : class
    {
        if (!_cachedSkinTemplate.Exists())
            return null;

        var made = _cachedSkinTemplate.Instantiate();
        return made.GetComponent<T>();
    }
}
