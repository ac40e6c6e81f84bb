using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Brings creatures into the match that belong to a player: members of his team who never keep it alive.</summary>
internal static partial class Minion
{
    private const float FarthestFromOwner = 6;
    private const int SecondsUntilGone = 4;

    /// <summary>A place near the owner with nothing in between.</summary>
    public static Vector3 FindPlace(PlayerController owner) =>
        PhysicsHelper.GetRandomPointInPlane(owner.Transform.Position, FarthestFromOwner, GameCore.GameRandom, GameplayHelper.ObstacleHitMask);

    /// <summary>On the server, makes a creature in its owner's skin; <see cref="Join"/> shows it to the others.</summary>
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

    /// <summary>On the server, lets a creature enter the match on its owner's side, seen by his team wherever it is.</summary>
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

    /// <summary>On the server, takes a dead creature out of its team now and out of the match once everybody has seen it go.</summary>
    public static async Task Leave(PlayerController minion)
    {
        GameCore.TeamManager?.RemovePlayer(minion.NetId);
        var body = minion.SceneObject;
        await GameTask.Delay(SecondsUntilGone);
        if (body.Exists())
            ServerSpawnController.UnSpawn(body);
    }
}
