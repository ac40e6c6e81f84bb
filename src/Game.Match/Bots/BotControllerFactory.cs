using System.Numerics;
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Players;
using Protos;

namespace Game.Match.Bots;

/// <summary>Adds the controller that plays an animal or a guard without a player.</summary>
public sealed class BotControllerFactory(BotConfigObject botConfig)
{
    /// <summary>Keys of the animals that bots can play.</summary>
    public static IEnumerable<string> ImplBots => Classes.With<PlaysAttribute>().Select(static mind => mind.Key.ToCharacterId()!);

    public static bool CanPlay(string characterKey) => FindMind(characterKey) != null;

    public static bool CanPlay(CharacterEnum character) => Classes.With<PlaysAttribute>().Find(character) != null;

    /// <summary>Adds a bot that plays as well as players with these trophies. Returns false if no bot can play the animal.</summary>
    /// <param name="droppableTargetPositions">Possible places of the first weapons.</param>
    public bool InjectBotController(SceneObject player, int playerTrophies, IReadOnlyList<Vector3> droppableTargetPositions)
    {
        if (!Inject(player))
            return false;

        SetBotProfileConfig(player, playerTrophies, droppableTargetPositions);
        return true;
    }

    /// <summary>Adds a bot that plays with the given strategy. Returns false if no bot can play the animal.</summary>
    public bool InjectBotController(SceneObject player, BotStrategy strategy, IReadOnlyList<Vector3> droppableTargetPositions)
    {
        if (!Inject(player))
            return false;

        Setup(player, botConfig.GetProfilesByStrategy(strategy), strategy, droppableTargetPositions);
        return true;
    }

    /// <summary>Changes how well a bot plays, to match players with these trophies.</summary>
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
