using System.Numerics;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Players;
using Game.Match.Weapons;
using Game.Platform.Assets;
using Game.Platform.Pools;

namespace Game.Match.Pools;

/// <summary>Creates the objects of matches.</summary>
public sealed partial class SceneObjectFactory(IAssetBundleWrapper assetBundleWrapper, GameConfig gameConfig) : AbstractSceneObjectFactory(assetBundleWrapper)
{
    /// <summary>What all characters are made from, those that nobody plays among them; some may share one.</summary>
    public IEnumerable<SceneObject> PlayerControllerTemplates => TemplatesOf(Characters.CharacterObjects.Concat(Characters.NpcObjects));

    /// <summary>What those are made from whom nobody plays.</summary>
    public IEnumerable<SceneObject> CreatureTemplates => TemplatesOf(Characters.NpcObjects);

    private CharactersConfigObject Characters
    {
        get
        {
            var characters = gameConfig.Find<CharactersConfigObject>();
            return characters.Exists() ? characters : throw new InvalidOperationException("The bundle has no characters.");
        }
    }

    /// <summary>On a client, makes what matches of a kind show often and briefly.</summary>
    public void LoadRenderObjectPool(GamePoolConfig poolConfig)
    {
        CreatePool<ProjectileRenderer>("BowProjectile", poolConfig.ArrowProjectileRendererCapacity);
        CreatePool<ProjectileRenderer>("GunProjectile", poolConfig.ShotgunProjectileRendererCapacity);
        CreatePool<ProjectileRenderer>("SpearProjectile", poolConfig.SpearProjectileRendererCapacity);
        CreatePool<ProjectileRenderer>("BombProjectile", poolConfig.BombProjectileRendererCapacity);
        CreatePool<ThrownRenderer>("TimeBombRenderer", poolConfig.TimeBombRendererCapacity);
        _droppableRendererPool = [];
        LoadDroppables(poolConfig);
    }

    /// <summary>On the server, the object of a player who enters a match.</summary>
    /// <exception cref="ArgumentException">Nobody can play the profile's character.</exception>
    public SceneObject CreateLobbyPlayer(PlayerProfile playerProfile, Vector3 position)
    {
        var character = Characters.GetCharacterByKey(playerProfile.CharacterKey, playerProfile.SkinId);
        if (!character.Exists() || !character.ControllerTemplate.Exists())
            throw new ArgumentException($"Nobody can play \"{playerProfile.CharacterKey}\".", nameof(playerProfile));

        var player = character.ControllerTemplate.Instantiate(position, Quaternion.Identity);
        player.GetComponent<PlayerController>()!.SetupProfile(playerProfile);
        return player;
    }

    private static IEnumerable<SceneObject> TemplatesOf(IEnumerable<CharacterObject> characters) =>
        characters.Select(static character => character.ControllerTemplate).Where(static template => template.Exists()).Distinct()!;
}
