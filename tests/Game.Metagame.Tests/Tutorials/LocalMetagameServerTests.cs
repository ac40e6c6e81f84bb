/*
 * Plays the tutorial against a LocalMetagameServer in the same process and checks what the player
 * owns at each stage. Begin registers the player, a dialer that leads to that server, the
 * configuration and the client, and then connects; the tests load the caches only after that.
 * Gold, trophies and chests are read partly from the reloaded caches and partly from what
 * LocalTutorialPlayer holds for the player.
 */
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
using Game.Platform.Preferences;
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
        var player = Begin();
        var loader = new MetagameLoaderClient(player);
        var caches = Finish(loader.Load());
        Assert.Equal((TutorialConstants.InitialGold, MetagameTutorialStepType.SelectCharacterName), (caches.PlayerCache.Gold, caches.PlayerCache.TutorialStep));
        Assert.False(player.HasServerAccount);
        Assert.NotEqual(0u, Finish(Client.HealthCheck()));

        Finish(PlayerClient.ChangePlayerName("Ann"));
        for (var step = 0; step < 3; step++)
            Finish(PlayerClient.CompleteTutorialStep());

        // Reload fills the same caches object again, so the checks below see what the server has
        // now.
        Finish(loader.Reload(caches));
        Assert.Equal(("Ann", 42, "tutorial"), (caches.PlayerCache.Name, caches.PlayerCache.Trophies, caches.ChestCache.MatchChests[0].Type));
        var rewards = Finish(Chests.OpenMatchChest(new OpenChestArgs())).Rewards;

        // Upgrades that the player buys in the tutorial are still there after a restart. The first real server gets the gold that they cost.
        var (gold, tree, animal) = (LocalTutorialPlayer.FetchPlayer(player).Gold, caches.Account.Config.CharacterUpgradeConfig, caches.InventoryCache.SelectedCharId);
        foreach (var level in (string[])["1.1", "1.2", "1.3"])
            Finish(Animals.UpgradeCharacterLevel(animal, tree.GetConfigCharUpgradeLevel(level)!));

        Finish(loader.Reload(caches));
        Assert.Equal(gold - 40, caches.PlayerCache.Gold);
        // The level 1.0 is there without being bought; only the other three were paid for above.
        Assert.Equal(["1.0", "1.1", "1.2", "1.3"], caches.InventoryCache.GetCharacterUpgrade(animal).Upgrades.LevelsReached);

        // Two of the matches were broken off and repeated.
        PlayerPreferences.NumberOfMatchesPlayed = 5;
        // This is the fourth completed step. It ends the tutorial and sets the number of matches
        // from 5 back to 3.
        Finish(PlayerClient.CompleteTutorialStep());
        Assert.Equal(3, PlayerPreferences.NumberOfMatchesPlayed);

        var tutorial = LocalTutorialPlayer.FetchPlayer(player);
        // The gold is 80 plus the chest's first reward, with the 40 for upgrades not taken off.
        Assert.Equal((80 + (int)rewards[0].Amount, 84, MetagameTutorialStepType.Complete), (tutorial.Gold, tutorial.Trophies, tutorial.TutorialStep));
        Assert.Equal((Player.NotLinked, tutorial.Id), (player.AccessToken, player.PublicId));

        var unknown = Chests.OpenFreeChest();
        // WhenAny succeeds even when the task inside it has failed, so Finish does not throw and
        // the exception can be looked at below.
        Finish(Task.WhenAny(unknown));
        Assert.Equal(QuenzaCodes.NotFound, Assert.IsType<RequestException>(unknown.Exception!.InnerException).Code);
    }

    /// <summary>Players who fight again while their first chest unlocks do not lose it to the second one.</summary>
    [Fact]
    public void A_chest_of_the_tutorial_that_was_not_opened_in_time_still_brings_its_gold()
    {
        var player = Begin();
        Finish(new MetagameLoaderClient(player).Load());
        // All four steps are completed without opening a chest in between.
        for (var step = 0; step < 4; step++)
            Finish(PlayerClient.CompleteTutorialStep());

        var tutorial = LocalTutorialPlayer.FetchPlayer(player);
        // Starting gold and match rewards alone would only equal this sum, so anything above it
        // has to come from elsewhere, namely the chests.
        Assert.True(tutorial.Gold > TutorialConstants.InitialGold + TutorialConstants.Matches * TutorialConstants.GoldReward);
    }

    private Player Begin()
    {
        var player = new Player(Env);
        Runtime.Set(player);
        // The dialer passes connections straight to the server's Accept. All of these
        // registrations have to stand before Connect is called.
        Runtime.Set<IMetagameDialer>(new LocalDialer(new LocalMetagameServer(player, static () => LocalMetagameConfigClient.GetLocalGameConfig()).Accept));
        Runtime.Set<IMetagameConfigClient>(new LocalMetagameConfigClient());
        Runtime.Set<IMetagameClient>(Client);
        Connect();
        return player;
    }

    private T Finish<T>(Task<T> task)
    {
        // The cast picks the overload for a plain Task. Without it, this method would call itself
        // without end.
        Finish((Task)task);
        return Wait(task);
    }
}
