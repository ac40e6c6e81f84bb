/*
 * Gives derived screen tests a working game without a login: the constructor builds the account
 * caches from the local config, puts them into service and registers a SlowServer as the metagame
 * client. Derived tests reach that client through Server, which is disposed before the base class
 * cleans up.
 */
using Game.Account;
using Game.Account.Configuration;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Screens.Tests;
using Thicket.Content;

namespace Thicket.Tests;

/// <summary>Tests screens with a real account server that needs seconds for each answer.</summary>
public abstract class SlowServerTest : ScreenTest
{
    protected SlowServerTest()
    {
        GameContent.IncludeTypes();
        var config = LocalMetagameConfigClient.GetLocalGameConfig();
        var clock = new SafeClock();
        var caches = new MetagameCacheCollection(new PlayerAccount(new MetagameConfigCollection(config, clock.Now())), clock);
        var characters = Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!;
        characters.Setup([.. config.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
        Runtime.Set(characters);
        caches.Serve();
        // The server gets the same config object as the caches, so both ends of a request work
        // from the same data.
        Server = new SlowServer(config);
        Runtime.Set<IMetagameClient>(Server);
        Runtime.Set<IPayments>(new StandInPayments());
        ListensAttribute.MakeAll();
    }

    private protected SlowServer Server { get; }

    public override void Dispose()
    {
        Server.Dispose();
        base.Dispose();
    }
}
