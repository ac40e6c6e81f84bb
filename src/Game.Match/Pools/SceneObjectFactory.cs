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
    /// <summary>The templates of all characters, including those without players. Some characters share a template.</summary>
    public IEnumerable<SceneObject> PlayerControllerTemplates => TemplatesOf(Characters.CharacterObjects.Concat(Characters.NpcObjects));

    /// <summary>The templates of characters without players.</summary>
    public IEnumerable<SceneObject> CreatureTemplates => TemplatesOf(Characters.NpcObjects);

    private CharactersConfigObject Characters
    {
        get
        {
            var characters = gameConfig.Find<CharactersConfigObject>();
            return characters.Exists() ? characters : throw new InvalidOperationException("The bundle has no characters.");
        }
    }

    /// <summary>On a client, creates pools for objects that matches show often and briefly.</summary>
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

    /// <summary>On the server, creates the object of a player who enters a match.</summary>
    /// <exception cref="ArgumentException">The profile's character cannot be played.</exception>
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
