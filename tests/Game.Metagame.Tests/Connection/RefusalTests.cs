/*
 * Lets the client ask for things that the server must refuse, because the two hold different
 * accounts. Change first prepares an account in which the requests look possible; Look then takes
 * the means away on the server alone. Refuse sends each request and checks that it fails as a
 * refusal without ending the connection. Agree comes last, when every change shown too early must
 * have been taken back.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Clans;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Match.Configuration;
using Game.Metagame.Characters;
using Game.Metagame.Chests;
using Game.Metagame.Connection;
using Game.Metagame.Missions;
using Game.Metagame.Players;
using Protos;

namespace Game.Metagame.Tests.Connection;

/// <summary>Players ask for something that has just become impossible: they stay connected, and see their account as it is.</summary>
public sealed partial class RefusalTests : BothSidesTest
{
    public RefusalTests() => Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());

    [Dependency] private static partial MetagamePlayerClient Player { get; }
    [Dependency] private static partial MetagameInventoryClient Characters { get; }
    [Dependency] private static partial MetagameChestClient Chests { get; }
    [Dependency] private static partial MetagameMissionClient Missions { get; }
    [Dependency] private static partial IClans Clans { get; }

    [Fact]
    public void Whatever_is_refused_is_taken_back()
    {
        Login();
        Change(account =>
        {
            account.Wallet.EarnGold(5000);
            account.Wallet.EarnGems(500);
            // Every mission gets the score, so that at least one can be claimed whichever the
            // server has drawn.
            foreach (var open in account.Missions.Data.Missions)
                open.Score = 1000;

            account.Missions.Touch();
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1", League = 1 };
            account.Chests.Touch();
            CharacterRules.Earn(account, "cat", 40);
        });

        // Mission and upgrade are picked before the server's account changes, while they still
        // look possible to the client.
        var mission = Caches.MissionsCache.DailyMissions.First(mission => MissionRules.CanClaim(mission, Now));
        var cat = Caches.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel("1.1")!;

        // The server's account has changed, and the client has not heard of it.
        Look(account =>
        {
            // Spending the exact balance leaves 0 of each currency. The mission is then claimed,
            // level "1.1" already reached and chest slot 0 emptied, so each matching request below
            // comes too late.
            account.Wallet.SpendGems(account.Wallet.Gems);
            account.Wallet.SpendGold(account.Wallet.Gold);
            MissionRules.Claim(MissionRules.Find(account, mission.Id)!);
            account.Missions.Touch();
            UpgradeRules.GetOrCreate(account, "cat").Upgrades.LevelsReached.Add("1.1");
            account.Inventory.Touch();
            account.Chests.Data.MatchChests[0] = new DataChest();
            account.Chests.Touch();
            return true;
        });
        Refuse(() => Missions.ClaimMission(mission.Id));
        Refuse(() => Chests.UnlockMatchChest(0));
        Refuse(() => Player.ExchangeCurrency(100));
        Refuse(() => Characters.UpgradeCharacterLevel("cat", cat));
        // Nothing above gave the cat skin 3, and nobody has applied to a clan, so these last two
        // need no change on the server to be refused.
        Refuse(() => Characters.ChangeCharacterActiveSkin("cat", 3));
        Refuse(() => Clans.DenyApplication(new DefaultArgs { Parameter = "nobody" }));
        Agree();
    }

    private void Refuse(Func<Task> ask)
    {
        var request = ask();
        Wait(request);
        // Wait returns for a failed request too, so the failure is read from the task. IsRefusal
        // tells a server's "no" from a broken connection.
        Assert.True(Assert.IsType<RequestException>(request.Exception!.InnerException).IsRefusal);
        Assert.True(Runtime.Get<IMetagameClient>().IsConnected);
    }
}
