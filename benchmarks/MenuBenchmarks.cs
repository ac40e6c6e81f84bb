using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Ui;
using Game.Account.Clans;
using Game.Account.Configuration;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Screens.BattlePass;
using Game.Screens.Characters;
using Game.Screens.Clans;
using Game.Screens.Clans.Chat;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Teams;
using Game.Screens.TrophyRoad;
using Protos;

namespace Benchmarks;

/// <summary>The menus with real fonts but without a graphics device.</summary>
[MemoryDiagnoser]
public class MenuBenchmarks
{
    private Runtime _runtime = null!;
    private RecyclingScroller? _shelf;
    private RecyclingScroller? _way;
    private RecyclingScroller? _members;
    private RecyclingScroller? _chat;
    private RecyclingScroller? _players;
    private float _speed = 25;

    [GlobalSetup]
    public void Setup()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        _runtime = new Runtime();
        using var scope = _runtime.Enter();
        DesktopCanvas.Install(_runtime);
        SampleScreens.Open<MainMenuController>();
        LengthenRoad(_runtime.Get<MetagameCacheCollection>().Account.Config);
        GatherClan(_runtime.Get<MetagameCacheCollection>());
        GatherFriends(_runtime.Get<MetagameCacheCollection>());
        for (var i = 0; i < 600; i++)
            _runtime.Frame(1 / 60.0);
    }

    /// <summary>A frame at home without input. Once a second, bindings that depend on the time are updated.</summary>
    [Benchmark]
    public void Home() => Frame();

    /// <summary>From the tap to the first frame with the mail, and back.</summary>
    [Benchmark]
    public void Mail() => Visit<InboxViewController>();

    [Benchmark]
    public void Settings() => Visit<SettingsViewController>();

    /// <summary>From the tap to the first frame with an animal's upgrades, and back.</summary>
    [Benchmark]
    public void Upgrades() => Visit<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Upgrades));

    [Benchmark]
    public void Items() => Visit<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Items));

    /// <summary>From the tap to the first frame with the battle pass, and back.</summary>
    [Benchmark]
    public void BattlePass() => Visit<BattlePassContainerViewController>();

    /// <summary>From the tap to the first frame with a trophy road of 300 steps, and back.</summary>
    [Benchmark]
    public void Roads() => Visit<ProgressionViewController>(new ProgressWish(ProgressionTabType.Leagues));

    /// <summary>A frame while the player scrolls along that road, there and back.</summary>
    [Benchmark]
    public void TravelRoad()
    {
        using var scope = _runtime.Enter();
        if (!_way.Exists())
        {
            _runtime.Get<Game.Screens.Screens>().Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Leagues)).Forget();
            for (var i = 0; i < 120; i++)
                _runtime.Frame(1 / 60.0);

            _way = _runtime.Scenes.Active.Roots.SelectMany(static root => root.GetComponentsInChildren<RecyclingScroller>()).First(static scroller => scroller.SceneObject.Name == "road");
        }

        Move(_way!);
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>From the tap to the first frame with a clan of 80 members who have written 100 messages, and back.</summary>
    [Benchmark]
    public void Clan() => Visit<ClanScreenViewController>();

    /// <summary>From the tap to the first frame with 80 open clans, and back.</summary>
    [Benchmark]
    public void Clans() => Visit<ClanSearchScreenViewController>();

    /// <summary>A frame while the player scrolls through the clan's members, there and back.</summary>
    [Benchmark]
    public void ScrollMembers() => ScrollClan<ClanScreenMembersContent>(ref _members, static clan => clan.GetComponentInChildren<RightPanelDrawer>()!.Toggle());

    /// <summary>A frame while the player scrolls through the clan's chat, there and back.</summary>
    [Benchmark]
    public void ScrollChat() => ScrollClan<ClanScreenChatContent>(ref _chat, static _ => { });

    /// <summary>From the tap to the first frame with 80 friends and clan members to play with, and back.</summary>
    [Benchmark]
    public void TeamUp() => Visit<TeamUpSidebarViewController>();

    /// <summary>A frame while the player scrolls through that list, there and back.</summary>
    [Benchmark]
    public void ScrollPlayers()
    {
        using var scope = _runtime.Enter();
        if (!_players.Exists())
        {
            TeamUpSidebarViewController? bar = null;
            _runtime.Get<Game.Screens.Screens>().Open<TeamUpSidebarViewController>(setup: opened => bar = opened).Forget();
            for (var i = 0; i < 120; i++)
                _runtime.Frame(1 / 60.0);

            _players = bar!.ViewSceneObject!.GetComponentInChildren<RecyclingScroller>();
        }

        Move(_players!);
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>From the tap to the first frame with the shop, which has never been open, and back.</summary>
    [Benchmark]
    public void Shop()
    {
        using var scope = _runtime.Enter();
        var shop = new ShopViewController();
        _runtime.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController().PresentViewController(shop, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        _runtime.Frame(1 / 60.0);
        shop.DismissViewController(static left => left.Destroy());
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>A frame while the player scrolls through the shop, there and back.</summary>
    [Benchmark]
    public void ScrollShop()
    {
        using var scope = _runtime.Enter();
        if (!_shelf.Exists())
        {
            var shop = new ShopViewController();
            _runtime.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController().PresentViewController(shop, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
            _runtime.Frame(1 / 60.0);
            _shelf = shop.ViewSceneObject!.GetComponentInChildren<RecyclingScroller>();
        }

        Move(_shelf!);
        _runtime.Frame(1 / 60.0);
    }

    private void ScrollClan<TPart>(ref RecyclingScroller? list, Action<SceneObject> prepare) where TPart : Component
    {
        using var scope = _runtime.Enter();
        if (!list.Exists())
        {
            ClanScreenViewController? clan = null;
            _runtime.Get<Game.Screens.Screens>().Open<ClanScreenViewController>(setup: opened => clan = opened).Forget();
            prepare(clan!.ViewSceneObject!);
            for (var i = 0; i < 120; i++)
                _runtime.Frame(1 / 60.0);

            list = clan!.ViewSceneObject!.GetComponentInChildren<TPart>()!.GetComponentInChildren<RecyclingScroller>();
        }

        Move(list!);
        _runtime.Frame(1 / 60.0);
    }

    private void Move(RecyclingScroller scroller)
    {
        var (place, size) = (scroller.ScrollPosition + _speed, scroller.ScrollSize);
        if (place < 0 || place > size)
            _speed = -_speed;

        scroller.ScrollPosition = Math.Clamp(place, 0, size);
    }

    private static void GatherClan(MetagameCacheCollection caches)
    {
        const int many = 80;
        var clan = ClanSamples.Describe();
        clan.Members.Add(Enumerable.Range(0, many - clan.Members.Count).Select(static i => new ClanMember { Id = $"other{i}", Name = $"Otter {i}", Rank = "member", Score = i, Status = (OnlineStatus)(i % 3) }));
        caches.ClanCache.SetClan(ClanSamples.Id, clan);
        var chat = new SampleChat();
        for (var i = 0; i < 100; i++)
            chat.Hear($"mate{i % 8}", string.Join(' ', Enumerable.Repeat("Who plays a round with us?", 1 + i % 5)), caches.Clock.Now() - 1000 + i);

        chat.Hear("mate1", "cat_skin0_type0", type: ChatMessageType.StickerMessage);

        Runtime.Current.Set<IClanChat>(chat);
        caches.ClanCache.RecommendedClans = [.. Enumerable.Range(0, many).Select(static i => new ClanSearchResult { Id = $"{i}", Name = $"Clan {i}", Language = "zh-CN", AutoApprove = true, MemberCount = i % 30, Score = i * 100 })];
    }

    private static void GatherFriends(MetagameCacheCollection caches)
    {
        const int friends = 40;
        var mates = caches.ClanCache.ClanMembers.Select(static member => (member.Id, member.Name)).Take(friends);
        caches.FriendsCache.UpdateCache(new GetRelationshipsResponse { Friends = { Enumerable.Range(0, friends).Select(static i => new FriendProfile { Id = $"friend{i}", Name = $"Friend {i}" }) } });
        caches.PlayerStatusCache.UpdateCache(new GetPlayerStatusAnswer
        {
            PlayersStatus =
            {
                caches.FriendsCache.FriendsList.Select(static friend => (friend.Id, friend.Name)).Concat(mates).Select(static (player, i) => new PlayerStatus
                {
                    PlayerID = player.Id,
                    Name = player.Name,
                    Score = 10 * i,
                    OnlineStatus = i % 5 == 0 ? OnlineStatus.Battle : OnlineStatus.Online,
                    Team = new Team { Id = player.Id, GameMode = "trio", Members = { Enumerable.Range(0, 1 + i % 3).Select(static mate => new TeamMember { Id = $"{mate}" }) } },
                }),
            },
        });
    }

    private static void LengthenRoad(MetagameConfigCollection config)
    {
        const int steps = 300;
        var road = new ConfigTrophyRoadSteps();
        var given = config.Source.ConfigTrophyRoad.Roads["group_a"].Steps;
        for (var i = 0; i < steps; i++)
            road.Steps.Add(new ConfigTrophyRoadStep { Trophies = (uint)(20 * (i + 1)), Rewards = { given[i % given.Count].Rewards } });

        config.TrophyRoadConfig.UpdateConfig(new ConfigTrophyRoad { Roads = { ["group_a"] = road }, CharSteps = { config.Source.ConfigTrophyRoad.CharSteps } }, config.LeagueConfig);
    }

    private void Visit<T>(object? model = null) where T : ViewController, new()
    {
        using var scope = _runtime.Enter();
        var screen = (T?)null;
        _runtime.Get<Game.Screens.Screens>().Open<T>(model, setup: opened => screen = opened).Forget();
        _runtime.Frame(1 / 60.0);
        screen!.DismissViewController(static left => left.Destroy());
        _runtime.Frame(1 / 60.0);
    }

    private void Frame()
    {
        using var scope = _runtime.Enter();
        _runtime.Frame(1 / 60.0);
    }
}
