using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Adds minions to the match. They are members of their owner's team, but do not keep it alive.</summary>
internal static partial class Minion
{
    private const float FarthestFromOwner = 6;
    private const int MillisecondsUntilGone = 4000;

    /// <summary>Finds a place near the owner without an obstacle between them.</summary>
    public static Vector3 FindPlace(PlayerController owner) =>
        PhysicsHelper.GetRandomPointInPlane(owner.Transform.Position, FarthestFromOwner, GameCore.GameRandom, GameplayHelper.ObstacleHitMask);

    /// <summary>On the server, creates a minion with its owner's skin. <see cref="Join"/> then spawns it.</summary>
    public static PlayerController Create(PlayerController owner, NpcEnum kind, Vector3 place)
    {
        var key = kind.ToNpcId()!;
        var skin = owner.Profile?.SkinId ?? 0;
        var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(key, skin);
        if (!character.Exists() || !character.ControllerTemplate.Exists())
            throw new InvalidOperationException($"There is no creature \"{key}\".");

        var id = $"{key}_{GameCore.GameRandom.Next(1_000_000_000)}";
        var minion = character.ControllerTemplate.Instantiate(place, owner.Transform.Rotation).GetComponent<PlayerController>()!;
        minion.SetupProfile(new PlayerProfile(
            character.NameKey, id, key, id, league: -1, mmr: -1, score: -1, charScore: -1, characterLevel: owner.Profile?.CharacterLevel ?? 0, stickerDeck: [], skinId: skin));
        (minion.IsBot, minion.IsNpc, minion.ParentNetId) = (true, true, owner.NetId);
        return minion;
    }

    /// <summary>On the server, spawns a minion in its owner's team, whose members see it at any distance.</summary>
    public static void Join(PlayerController owner, PlayerController minion)
    {
        ServerSpawnController.SpawnObject(minion.SceneObject);
        if (GameCore.TeamManager is not { } teams)
            return;

        teams.AddPlayer(teams.GetTeamId(owner.NetId), minion.NetId, weak: true);
        foreach (var member in teams.GetTeamObjects(owner.NetId, strongOnly: true))
        {
            if (member.Exists())
                TeamSight.Show(minion.SceneObject, member);
        }
    }

    /// <summary>On the server, removes a dead minion from its team at once, and from the match after its death was shown.</summary>
    public static void Leave(PlayerController minion)
    {
        GameCore.TeamManager?.RemovePlayer(minion.NetId);
        ServerSpawnController.UnSpawn(minion.SceneObject, MillisecondsUntilGone);
    }
}
