using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Stickers;
using Game.Match.Teams;
using Game.Platform.Geometry;
using Game.Platform.Loading;
using Game.Platform.Preferences;
using Game.Screens;
using Game.Screens.Events;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Widgets;
using Protos;
using Thicket.Serve;
using MatchType = Game.Match.Flow.MatchType;

namespace Thicket.Views;

/// <summary>
/// Follows a bot through a match: "Match", or "Match.90" after 90 seconds. "Match.Lava" stands on that kind of ground instead, "Match.House" under a
/// roof, "Match.Behind.Cactus" behind a plant or building.
/// </summary>
/// <remarks>
/// Deaths and ends: "Match.Death" shows the killer, "Match.Fallen" a fallen team mate, "Match.Down" the fallen player, "Match.Revival" a team mate
/// who revives the player, "Match.Pings" what mates point out beyond the edge of the screen, "Match.Winners" and "Match.Winners.3" the end for a
/// winner and for a winning team, "Match.Lost" and "Match.Lost.3" for losers.
/// Teams that fight for points: "Match.Scores" during the match, "Match.Victory" at its end, "Match.Overview" with the deeds of all players.
/// The arena: "Match.Map" shows all of it, "Match.Fire" the way out of the closing zone, "Match.Crowd" many opponents, "Match.Loot" the loot of
/// several players in one place, "Match.Tracks.Kangaroo" an animal's tracks in the snow.
/// Messages: "Match.News" shows three kills, "Match.Feed" many at once, "Match.Legend" the way to a legendary guard, "Match.Refusal" a tap on an
/// empty weapon slot, "Match.Notice" a popup above the match, "Match.Leave" the question before leaving, "Match.Event" the special event of the
/// match, "Match.Tasks" its tasks.
/// The player: "Match.Item.Trap" shows the effect of an item, "Match.Sticker" a sticker, "Match.Stickers" their choice, "Match.Keys" the keys.
/// </remarks>
[View]
internal sealed partial class MatchView : Behaviour, IView
{
    [Dependency] private static partial Screens Screens { get; }

    private const string Prefix = "Match";
    private const float Step = 1f / 30;
    private const float SecondsToSettle = 4;
    private const float SecondsToHelp = 60;
    private const float SecondsToClose = 14;
    private const float SecondsBetweenKills = 0.4f;
    private const float EnemyDistanceForHelp = 80;

    /// <summary>Positions as shares of the picture, from its lower left corner.</summary>
    private static readonly Vector2[] Crowd =
    [
        new(0.42f, 0.04f), new(0.92f, 0.1f), new(0.825f, 0.06f), new(0.28f, 0.9f), new(0.54f, 0.9f), new(0.72f, 0.9f), new(0.59f, 0.04f),
        new(0.45f, 0.55f), new(0.48f, 0.58f), new(0.52f, 0.56f), new(0.55f, 0.52f), new(0.47f, 0.47f), new(0.57f, 0.58f),
    ];

    private static readonly Vector2[] Around = [new(2, 0), new(-2, 0), new(0, 2), new(0, -2)];

    /// <summary>Prepares a scene, and returns the seconds after which to take the picture.</summary>
    private delegate float Moment(PlayerController own);

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        var subject = name.Length > Prefix.Length ? name[(Prefix.Length + 1)..] : "0";
        if (FindMoment(subject) is not { } moment)
            return false;

        var runtime = Runtime.Current;
        var device = runtime.Find<IRenderDevice>();
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        runtime.Set(MatchTransport.Create());
        runtime.Set(new MatchExit());

        // Logs in, because guests cannot make friends.
        var account = SampleScreens.LogIn();
        account.Player.Data.Id = "ann";
        if (moment == ShowEvent || moment == ShowTasks)
        {
            EventSamples.BeginSpecialEvent(account);
            runtime.Get<PlayerPreferencesVolatile>().IsPayingEnergy = true;
        }

        var options = RoleOptions.Read(moment == ShowRevival || moment == ShowFallen || moment == ShowPings || moment == ShowDown || moment == ShowStickers ? ["--mode", "trio"]
            : moment == ShowScores || moment == ShowVictory || moment == ShowOverview ? ["--mode", "deathmatch"]
            : moment == ShowTracks ? ["--mode", "trio", "--animal", subject[(subject.IndexOf('.') + 1)..]] : [], hasHost: false)!;
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(options.Mode), new QuenzaRoomRemote());
        var match = MatchProgram.CreateFactory(new LoadProgressMap()).CreateLocalMatch(server, new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options)), options.Mode);
        while (!match.IsCompleted || GameCore.MatchReferee is not { State: MatchState.Running })
            ViewTime.Pass(Step);

        Wait(moment(match.Result.MainPlayerHolder.Behaviour!));
        if (device != null)
            runtime.Set(device);

        return true;
    }

    private static Moment? FindMoment(string subject) => subject.ToUpperInvariant() switch
    {
        "REVIVAL" => ShowRevival,
        "FALLEN" => ShowFallen,
        "DOWN" => ShowDown,
        "PINGS" => ShowPings,
        "SCORES" => ShowScores,
        "VICTORY" => ShowVictory,
        "OVERVIEW" => ShowOverview,
        "STICKER" => ShowSticker,
        "KEYS" => ShowKeys,
        "STICKERS" => ShowStickers,
        "LEAVE" => ShowLeave,
        ['T', 'R', 'A', 'C', 'K', 'S', '.', ..] => ShowTracks,
        "DEATH" => ShowDeath,
        "EVENT" => ShowEvent,
        "TASKS" => ShowTasks,
        "MAP" => ShowMap,
        "FIRE" => ShowFire,
        "NEWS" => ShowNews,
        "LEGEND" => ShowLegend,
        "FEED" => ShowFeed,
        "LOOT" => ShowLoot,
        "CROWD" => ShowCrowd,
        "REFUSAL" => ShowRefusal,
        "NOTICE" => ShowNotice,
        "WINNERS" => ShowEnd,
        "HOUSE" => static own => Visit(own, Runtime.Current.Scenes.FindFirst<BuildingController>()!.Transform.Position),
        ['B', 'E', 'H', 'I', 'N', 'D', '.', .. var prop] => own => Visit(own, FindProp(prop) + Vector3.UnitZ),
        ['I', 'T', 'E', 'M', '.', .. var kind] when Enum.TryParse<SkillSubCategory>(kind, ignoreCase: true, out var item) => own => ShowItem(own, item),
        ['W', 'I', 'N', 'N', 'E', 'R', 'S', '.', var count] when char.IsDigit(count) => own => ShowWinners(own, count - '0'),
        "LOST" => static own => ShowDefeat(own, 1),
        ['L', 'O', 'S', 'T', '.', var count] when char.IsDigit(count) => own => ShowDefeat(own, count - '0'),
        _ when float.TryParse(subject, CultureInfo.InvariantCulture, out var seconds) => own => Watch(own, seconds),
        _ when Enum.TryParse<BiomeType>(subject, ignoreCase: true, out var ground) => own => Visit(own, FindGround(ground)),
        _ => null,
    };

    private static float Visit(PlayerController own, Vector3 place)
    {
        own.GetComponent<HealthController>()!.SetInvincible(true);
        own.GetComponent<MovementController>()!.SyncWarp(place);
        return SecondsToSettle;
    }

    /// <summary>The match counts for the special event, and shows its tasks.</summary>
    private static float ShowEvent(PlayerController own) => Visit(own, FindGround(BiomeType.GrassDefault)) / 2;

    /// <summary>The player has completed a part of the tasks.</summary>
    private static float ShowTasks(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        Runtime.Current.Scenes.FindFirst<EventsMissionDropdown>()!.Toggle();
        Kill(FindOthers()[0], own.SceneObject);
        return 1;
    }

    /// <summary>The zone has closed in on half of the arena.</summary>
    private static float ShowMap(PlayerController own)
    {
        CloseZone();
        Runtime.Current.Scenes.FindFirst<MiniMapViewController>()!.OnClickInMap();
        return Visit(own, FindGround(BiomeType.GrassDefault));
    }

    /// <summary>The player stands outside the zone and burns.</summary>
    private static float ShowFire(PlayerController own)
    {
        CloseZone();
        return Visit(own, FindGround(BiomeType.GrassDefault)) + SecondsToClose / 2;
    }

    private static void CloseZone()
    {
        var zone = GameCore.Instance!.CurrentRuleset.RedZoneData!;
        (zone.Phase1DurationSeconds, zone.Phase2DurationSeconds) = (0, SecondsToClose);
    }

    private static float ShowNews(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        foreach (var other in FindOthers()[..3])
            Kill(other, own.SceneObject);

        return 0.3f;
    }

    private static float ShowLegend(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        GameCore.MatchReferee!.RpcShowLegendarySpawnVfx(own.Transform.Position + new Vector3(30, 0, 40), GameCore.Tick);
        GameCore.MatchReferee.Notices.NotifyPlayersLegendarySpawned();
        return 1;
    }

    /// <summary>The players kill each other in turn.</summary>
    private static float ShowFeed(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        var others = FindOthers();
        for (var i = 0; i < 12; i++)
        {
            Kill(others[i], others[i + 1]);
            Wait(SecondsBetweenKills);
        }

        return 0;
    }

    /// <summary>Several players die around a tree.</summary>
    private static float ShowLoot(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        var tree = Runtime.Current.Scenes.FindAll<Canopy>().MinBy(tree => Vector3.DistanceSquared(tree.Transform.Position, own.Transform.Position))!.Transform.Position;
        own.GetComponent<MovementController>()!.SyncWarp(tree + new Vector3(0, 0, 2));
        foreach (var (i, other) in FindOthers()[..5].Index())
        {
            var (sin, cos) = MathF.SinCos(i * 1.3f);
            other.GetComponent<MovementController>()!.SyncWarp(tree + new Vector3(sin, 0, cos) * 2);
        }

        Wait(0.3f);
        foreach (var other in FindOthers()[..5])
            Kill(other, null);

        return SecondsToSettle;
    }

    /// <summary>Some opponents fight side by side, and there is one behind each part of the HUD.</summary>
    private static float ShowCrowd(PlayerController own)
    {
        Wait(ShowKeys(own));
        var inventory = own.GetComponent<GameInventoryController>()!;
        InventorySlotType[] loaded = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon];
        foreach (var slot in loaded)
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Rare)!, out _);

        var health = own.GetComponent<HealthController>()!;
        health.SetInvincible(false);
        health.TakeDamage(health.MaxHealth / 3, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        var (camera, size) = (Camera.Main!, Runtime.Current.Get<Engine.Rendering.Screen>().Size);
        foreach (var (other, place) in FindOthers().Zip(Crowd))
        {
            var movement = other.GetComponent<MovementController>()!;
            other.GetComponent<GameInventoryController>()!.LockInventory(LockOrigin.Unknown, -1, int.MaxValue);
            movement.LockMovement(LockOrigin.Unknown, -1, int.MaxValue);
            var ray = camera.ScreenPointToRay(size * place);
            movement.SyncWarp(ray.At(-ray.Origin.Y / ray.Direction.Y));
        }

        return 1.5f;
    }

    private static float ShowRefusal(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        new SceneObject("Finger").AddComponent<RestlessFinger>();
        return 0;
    }

    private static float ShowItem(PlayerController own, SkillSubCategory item)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        own.GetComponent<GameInventoryController>()!.AddSkillInSlot(InventorySlotType.SecondConsumable, GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, item).GetSkillProfile(SkillRarity.None));
        return 1;
    }

    private static float ShowNotice(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        Screens.Tell("error", "error_connection_message").Forget();
        return 1;
    }

    private static float ShowEnd(PlayerController own)
    {
        foreach (var other in FindOthers())
            Kill(other, own.SceneObject);

        return SecondsToSettle;
    }

    private static float ShowWinners(PlayerController own, int count) => End(own, count, [own, .. FindBots()]);

    private static float ShowDefeat(PlayerController own, int count)
    {
        var ended = new MatchEndedStruct { RankPosition = 2 };
        Runtime.Current.Get<MatchExit>().Result.Value = new SummaryScreenModel("", MatchType.MultiplayerSolo, ended, "fox");
        return End(own, count, [.. FindBots(), own]);
    }

    private static IEnumerable<PlayerController> FindBots() => GameCore.MatchReferee!.PlayersCollection.BotsInGame.Select(static bot => bot.GetComponent<PlayerController>()!);

    /// <param name="players">All players, winners first.</param>
    private static float End(PlayerController own, int count, PlayerController[] players)
    {
        var referee = GameCore.MatchReferee!;
        foreach (var guard in referee.PlayersCollection.GuardsInGame.ToArray())
            Kill(guard, own.SceneObject);

        referee.Notices.NotifyPlayersMatchFinished(players[..count], players[count..], own.NetId, isDraw: false);
        return SecondsToSettle;
    }

    private static float ShowDeath(PlayerController own)
    {
        // Everything that the card can show of the match's rewards.
        var ended = new MatchEndedStruct { ChestUnitsGained = 5, ChestUnitsBonus = 2 };
        Runtime.Current.Get<MatchExit>().Result.Value = new SummaryScreenModel("", MatchType.MultiplayerSolo, ended, "fox") { TrophiesDelta = 5, HadEmptyChestSlot = true, IsGoldOfDayWon = true };
        Fight(own);
        return SecondsToSettle;
    }

    /// <summary>A player who is out of the match watches the killer.</summary>
    private static float Watch(PlayerController own, float seconds)
    {
        Fight(own).Continue();
        return seconds;
    }

    /// <summary>A fallen mate lies beyond the edge of the screen, and the other one walks there.</summary>
    private static float ShowFallen(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        SceneObject[] mates = [.. GameCore.TeamManager!.GetTeamObjects(own.NetId, strongOnly: false).Where(mate => mate != own.SceneObject)];
        for (var i = 0; i < mates.Length; i++)
            mates[i].GetComponent<MovementController>()!.SyncWarp(PhysicsHelper.GetLanding(own.Transform.Position + new Vector3(i == 0 ? 19 : -19, 0, 3 + i * 4)));

        Kill(mates[0], null);
        return 0.2f;
    }

    /// <summary>Team mates point out an enemy, an item and a place, all beyond the edge of the screen.</summary>
    private static float ShowPings(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        (NotifyTeamType Type, Vector3 Way)[] pings = [(NotifyTeamType.Enemy, new(20, 0, 2)), (NotifyTeamType.Droppable, new(-9, 0, 20)), (NotifyTeamType.Ground, new(-20, 0, -3))];
        foreach (var (type, way) in pings)
        {
            var ping = Runtime.Current.Get<GameCore>().SceneObjectFactory.Instantiate<TeamNotificationController>();
            ping.Transform.Position = own.Transform.Position + way;
            ping.Setup(creatorNetId: 0, type, ticksDuration: 180);
        }

        return 0.5f;
    }

    private static float ShowRevival(PlayerController own)
    {
        Fall(own);
        for (var left = SecondsToHelp; left > 0 && own.GetComponent<RevivalController>() is { IsHealing: false }; left -= Step)
            ViewTime.Pass(Step);

        return 1;
    }

    private static float ShowDown(PlayerController own)
    {
        // Waits for the landing, because players cannot fall in the air.
        Wait(Visit(own, own.Transform.Position));
        Fall(own);
        return 0.5f;
    }

    private static float ShowScores(PlayerController own)
    {
        own.GetComponent<HealthController>()!.SetInvincible(true);
        return SecondsToSettle;
    }

    /// <summary>All members of the player's team have scored.</summary>
    private static float ShowVictory(PlayerController own)
    {
        var teams = GameCore.TeamManager!;
        var rules = GameCore.MatchReferee!.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!;
        rules.PointsToEnd = 12;
        SceneObject[] mates = [.. teams.GetTeamObjects(own.NetId, strongOnly: true)];
        SceneObject[] rivals = [.. FindOthers().Where(other => other.GetComponent<PlayerController>() is { IsGuard: false } && !mates.Contains(other))];
        Kill(mates[^1], rivals[0]);
        for (var i = 0; GameCore.MatchReferee!.State == MatchState.Running; i++)
        {
            if (rivals[i % rivals.Length].GetComponent<HealthController>()!.IsDead())
                Wait(1);

            Kill(rivals[i % rivals.Length], i % 2 == 0 ? own.SceneObject : mates[i % mates.Length]);
        }

        return SecondsToSettle;
    }

    private static float ShowOverview(PlayerController own)
    {
        Wait(ShowVictory(own));
        Runtime.Current.Scenes.FindFirst<GameplayWinnerView>()!.ToggleOverview();
        return 0;
    }

    private static float ShowSticker(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        own.GetComponent<StickerRendererController>()!.ShowSticker("default_type0", 5000);
        return 0;
    }

    private static float ShowStickers(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        var input = Runtime.Current.Get<InputState>();
        input.SetMousePosition(Runtime.Current.Get<Engine.Rendering.Screen>().Size * new Vector2(0.3f, 0.5f));
        input.SetKey(Key.T, true);
        return 1;
    }

    private static float ShowKeys(PlayerController own)
    {
        var input = Runtime.Current.Get<InputState>();
        input.SetMousePosition(Runtime.Current.Get<Engine.Rendering.Screen>().Size * 0.4f);
        return Visit(own, FindGround(BiomeType.GrassDefault));
    }

    /// <summary>The player runs to the right, and then up.</summary>
    private static float ShowTracks(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.Snow) + new Vector3(-1, 0, -8)));
        var input = Runtime.Current.Get<InputState>();
        input.SetKey(Key.D, true);
        Wait(1.2f);
        input.SetKey(Key.D, false);
        input.SetKey(Key.W, true);
        return 0.6f;
    }

    private static float ShowLeave(PlayerController own)
    {
        Wait(Visit(own, FindGround(BiomeType.GrassDefault)));
        Runtime.Current.Scenes.FindFirst<GameplayView>()!.AskToLeave().Forget();
        return 1;
    }

    private static SceneObject[] FindOthers() => [.. GameCore.MatchReferee!.PlayersCollection.BotsInGame, .. GameCore.MatchReferee!.PlayersCollection.GuardsInGame];

    private static void Kill(SceneObject victim, SceneObject? killer) =>
        victim.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, killer, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);

    /// <returns>The card that shows the killer.</returns>
    private static GameplayDeathView Fight(PlayerController own)
    {
        var killer = GameCore.MatchReferee!.PlayersCollection.BotsInGame[0];
        var profile = killer.GetComponent<PlayerController>()!.Profile!;
        profile.Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "bomb_fuel", Level = 4 }, new PlayerProfileItem { Key = "leaf_cape", Level = 7 } } };
        profile.LoadoutSize = 3;
        (profile.ClanName, profile.ClanBadge) = ("Night Owls", new ClanBadge { LeftColor = 6, RightColor = 8, Icon = 6 });
        Kill(own.SceneObject, killer);
        var card = Runtime.Current.Scenes.FindFirst<GameplayDeathView>()!;
        while (!card.IsShown)
            ViewTime.Pass(Step);

        return card;
    }

    /// <summary>Lets the player fall. With a team, the player lies on the ground until a mate helps.</summary>
    private static void Fall(PlayerController own)
    {
        var team = GameCore.TeamManager!.GetTeamObjects(own.NetId, strongOnly: false);
        var friend = team.First(x => x != own.SceneObject);

        // Removes enemies near the mate, because bots do not help in front of stronger enemies.
        foreach (var enemy in FindOthers().Except(team))
        {
            if (Vector3.Distance(enemy.Transform.Position, friend.Transform.Position) < EnemyDistanceForHelp)
                Kill(enemy, null);
        }

        own.GetComponent<MovementController>()!.SyncWarp(PhysicsHelper.GetLanding(friend.Transform.Position + 4 * Vector3.UnitX));
        Kill(own.SceneObject, null);
    }

    /// <summary>Finds the first place on a widening spiral that is surrounded by this kind of ground.</summary>
    internal static Vector3 FindGround(BiomeType ground)
    {
        for (var i = 0; i < 30_000; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var place = new Vector2(sin, cos) * MathF.Sqrt(i);
            if (ArenaRoot.FloorAt(place) == ground && !ArenaRoot.Current!.IsBuiltOn(place) && Around.All(x => ArenaRoot.FloorAt(place + x) == ground))
                return place.ToVector3();
        }

        return Vector3.Zero;
    }

    private static Vector3 FindProp(string name) =>
        Runtime.Current.Scenes.FindAll<Canopy>().First(prop => prop.Name.EndsWith($".{name}", StringComparison.OrdinalIgnoreCase)).Transform.Position;

    private static void Wait(float seconds)
    {
        for (; seconds > 0; seconds -= Step)
            ViewTime.Pass(Step);
    }

    /// <summary>Taps an empty weapon slot repeatedly.</summary>
    private sealed partial class RestlessFinger : Behaviour
    {
        [Dependency] private partial InputState Input { get; }

        private const int FramesBetweenTaps = 18;

        private int _frame;

        protected override void Update()
        {
            var weapon = Runtime.Current.Scenes.FindFirst<GameplayView>()!.WeaponJoysticks[1];
            var place = weapon.GetComponentInParent<Canvas>()!.Camera!.WorldToScreenPoint(weapon.Transform.TransformPoint(new Vector3(((RectTransform)weapon.Transform).Rect.Center, 0)));
            if (_frame % FramesBetweenTaps is 0 or 3)
                Input.SetTouch(1, _frame % FramesBetweenTaps == 0 ? TouchPhase.Began : TouchPhase.Ended, place.AsVector2());

            _frame++;
        }
    }
}
