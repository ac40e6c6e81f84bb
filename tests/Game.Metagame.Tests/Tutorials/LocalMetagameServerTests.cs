using Game.Account.Chests;
using Game.Account.Configuration;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Configuration;
using Game.Metagame.Characters;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.Tests.Connection;
using Game.Metagame.Tutorials;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Tests.Tutorials;

public sealed partial class LocalMetagameServerTests : ConnectionTest
{
    private const string Env = "local";

    [Dependency] private static partial MetagamePlayerClient PlayerClient { get; }
    [Dependency] private static partial IChests Chests { get; }
    [Dependency] private static partial MetagameInventoryClient Animals { get; }

    [Fact]
    public void A_player_gets_through_the_tutorial_without_a_server_and_takes_along_what_he_has_won()
    {
        var player = new Player(Env);
        Runtime.Set(player);
        Runtime.Set<IMetagameDialer>(new LocalDialer(new LocalMetagameServer(player).Accept));
        Runtime.Set<IMetagameConfigClient>(new LocalMetagameConfigClient());
        Runtime.Set<IMetagameClient>(Client);
        Connect();
        var loader = new MetagameLoaderClient(player);
        var caches = WaitFor(loader.Load());
        Assert.Equal((TutorialConstants.InitialGold, MetagameTutorialStepType.SelectCharacterName), (caches.PlayerCache.Gold, caches.PlayerCache.TutorialStep));
        Assert.False(player.HasServerAccount);

        WaitFor(PlayerClient.ChangePlayerName("Ann"));
        for (var step = 0; step < 3; step++)
            WaitFor(PlayerClient.CompleteTutorialStep());

        WaitFor(loader.Reload(caches));
        Assert.Equal(("Ann", 42, "tutorial"), (caches.PlayerCache.Name, caches.PlayerCache.Trophies, caches.ChestCache.MatchChests[0].Type));
        var rewards = WaitFor(Chests.OpenMatchChest(new OpenChestArgs())).Rewards;

        // What he buys meanwhile is there after a restart, and the gold for it goes along to his first server.
        var (gold, tree, animal) = (LocalTutorialPlayer.FetchPlayer(player).Gold, caches.Account.Config.CharacterUpgradeConfig, caches.InventoryCache.SelectedCharId);
        foreach (var level in (string[])["1.1", "1.2", "1.3"])
            WaitFor(Animals.UpgradeCharacterLevel(animal, tree.GetConfigCharUpgradeLevel(level)!));

        WaitFor(loader.Reload(caches));
        Assert.Equal(gold - 40, caches.PlayerCache.Gold);
        Assert.Equal(["1.0", "1.1", "1.2", "1.3"], caches.InventoryCache.GetCharacterUpgrade(animal).Upgrades.LevelsReached);
        WaitFor(PlayerClient.CompleteTutorialStep());

        var tutorial = LocalTutorialPlayer.FetchPlayer(player);
        Assert.Equal((80 + (int)rewards[0].Amount, 84, MetagameTutorialStepType.Complete), (tutorial.Gold, tutorial.Trophies, tutorial.TutorialStep));
        Assert.Equal((Player.NotLinked, tutorial.Id), (player.AccessToken, player.PublicId));

        var unknown = Chests.OpenFreeChest();
        WaitFor(Task.WhenAny(unknown));
        Assert.Equal(QuenzaCodes.NotFound, Assert.IsType<RequestException>(unknown.Exception!.InnerException).Code);
    }

    private T WaitFor<T>(Task<T> task)
    {
        WaitFor((Task)task);
        return Wait(task);
    }

    /// <summary>Answers take a little time, as those of real servers do.</summary>
    private void WaitFor(Task task) => Until(() =>
    {
        Frames(1);
        return task.IsCompleted;
    });
}
