using System.Numerics;
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Players;
using Protos;

namespace Game.Match.Bots;

/// <summary>Gives a character without a player a mind of its own: one that knows the animal, or a guard's.</summary>
public sealed class BotControllerFactory(BotConfigObject botConfig)
{
    /// <summary>The keys of the animals that bots can play.</summary>
    public static IEnumerable<string> ImplBots => Classes.With<PlaysAttribute>().Select(static mind => mind.Key.ToCharacterId()!);

    public static bool CanPlay(string characterKey) => FindMind(characterKey) != null;

    public static bool CanPlay(CharacterEnum character) => Classes.With<PlaysAttribute>().Find(character) != null;

    /// <summary>Plays as well as bots do among players with some trophies; false when nobody can play the character.</summary>
    /// <param name="droppableTargetPositions">Where first weapons can lie.</param>
    public bool InjectBotController(SceneObject player, int playerTrophies, IReadOnlyList<Vector3> droppableTargetPositions)
    {
        if (!Inject(player))
            return false;

        SetBotProfileConfig(player, playerTrophies, droppableTargetPositions);
        return true;
    }

    /// <summary>Plays in a given way.</summary>
    public bool InjectBotController(SceneObject player, BotStrategy strategy, IReadOnlyList<Vector3> droppableTargetPositions)
    {
        if (!Inject(player))
            return false;

        Setup(player, botConfig.GetProfilesByStrategy(strategy), strategy, droppableTargetPositions);
        return true;
    }

    /// <summary>Lets a bot play as well as among players with other trophies.</summary>
    public void SetBotProfileConfig(SceneObject player, int playerTrophies, IReadOnlyList<Vector3> droppableTargetPositions) =>
        Setup(player, botConfig.GetProfilesByTrophies(playerTrophies, out var strategy), strategy, droppableTargetPositions);

    private static PlaysAttribute? FindMind(string? characterKey) =>
        CharacterExtension.Find(characterKey?.ToLowerInvariant()) is not CharacterEnum.None and var animal ? Classes.With<PlaysAttribute>().Find(animal) : null;

    private static void Setup(SceneObject player, BotProfileObject? profiles, BotStrategy strategy, IReadOnlyList<Vector3> droppableTargetPositions)
    {
        if (profiles.Exists() && player.GetComponent<PlayerBotController>() is { } bot)
            bot.Setup(profiles.GetBotProfile(player.GetComponent<PlayerController>()!.Profile!.CharacterKey), strategy, droppableTargetPositions);
    }

    private bool Inject(SceneObject player)
    {
        var controller = player.GetComponent<PlayerController>()!;
        if (FindMind(controller.Profile?.CharacterKey) is { } mind)
            player.AddComponent(mind.Create());
        else if (controller.IsGuardUnique)
            player.AddComponent<GuardUniqueBotController>().SetupWeapons();
        else if (controller.IsGuard)
            player.AddComponent<GuardBotController>().SetupWeapon(botConfig.GetRandomGuardWeaponCategory(), botConfig.GetRandomGuardWeaponRarity());
        else
            return false;

        return true;
    }
}
