using Game.Match.Network;
using Game.Match.Players;
using Game.Platform.Pools;

namespace Game.Match.Animals;

/// <summary>Gives an object that a special creates the look that fits its owner's skin.</summary>
[Reusable]
public sealed partial class DynamicSkinController : Behaviour
{
    [Field] private string _skinObjectKey = "";

    private SceneObject? _cachedSkinTemplate;

    /// <summary>Finds the owner and the look. To be called once both the object and its owner are in the match.</summary>
    public void Setup()
    {
        var player = GetComponent<PlayerController>();
        if (!player.Exists() && GetComponent<IPlayerOwner>() is { } thing)
            player = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(thing.GetOwnerId());

        _cachedSkinTemplate = DynamicSkinAssetGroupManager.Instance.GetAssetDataById(_skinObjectKey, player.Exists() ? player.Profile?.SkinId ?? 0 : 0);
    }

    /// <summary>
    /// Creates the renderer of an object in the look that fits its owner's skin, or the standard renderer if there is no such look.
    /// </summary>
    public static T Dress<T>(SceneObject thing, AbstractSceneObjectFactory factory) where T : Component
    {
        if (thing.GetComponent<DynamicSkinController>() is { } skin)
        {
            skin.Setup();
            var dressed = skin.Instantiate<T>();
            if (dressed.Exists())
                return dressed;
        }

        return factory.Instantiate<T>();
    }

    /// <summary>Creates a copy of the look.</summary>
    public T? Instantiate<T>() where T : class
    {
        if (!_cachedSkinTemplate.Exists())
            return null;

        var made = _cachedSkinTemplate.Instantiate();
        return made.GetComponent<T>();
    }
}
