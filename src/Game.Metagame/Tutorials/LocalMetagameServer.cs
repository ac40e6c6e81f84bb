using Game.Account;
using Game.Account.Characters;
using Game.Account.Cheats;
using Game.Account.Chests;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Friends;
using Game.Account.Items;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;
using Player = Game.Metagame.Players.Player;
using SyncPlayer = Game.Metagame.Tutorials.LocalTutorialPlayer.SyncPlayer;

namespace Game.Metagame.Tutorials;

/// <summary>A stand-in for the metagame server during the tutorial. Its player is stored on this device only.</summary>
/// <remarks>It answers only the requests of the tutorial. The first login afterwards
/// goes to a real server, which creates an account from this player.</remarks>
public sealed partial class LocalMetagameServer
{
    private const double SecondsToAnswer = 0.1;
    private const int ChestPlaces = 4;
    private const string DefaultChests = "default";

    private readonly Dispatcher<SyncPlayer> _routes = new();
    private readonly Runtime _runtime = Runtime.Current;
    private readonly Player _player;
    private readonly Func<ConfigGameInfo> _getConfig;

    /// <param name="getConfig">Reads the configuration that is shipped with the program.</param>
    public LocalMetagameServer(Player player, Func<ConfigGameInfo> getConfig)
    {
        (_player, _getConfig) = (player, getConfig);
        Add<AuthenticatePlayerArgs, AuthenticatePlayerAnswer>(LoginWire.AuthenticateRoute, Login);
        Add<DefaultArgs, TimestampUTCAnswer>(ConnectionHealthWire.HealthCheckRoute, static (_, _) => new TimestampUTCAnswer { TimestampUtc = (ulong)Now });
        Add<DefaultArgs, DefaultAnswer>(TutorialStepsWire.CompleteTutorialStepRoute, CompleteStep);
        Add<DefaultArgs, DefaultAnswer>(TutorialSkipWire.CompleteTutorialRoute, CompleteTutorial);
        Add<DefaultArgs, DefaultAnswer>(PlayersWire.ChangeCharRoute, static (tutorial, charId) => Note(() => tutorial.SelectedCharId = charId.Parameter));
        Add<DefaultArgs, DefaultAnswer>(PlayersWire.ChangeNameRoute, static (tutorial, name) => Note(() => tutorial.Name = name.Parameter.Length > 0 ? name.Parameter : tutorial.Name));
        Add<DefaultArgs, GetMetagamePlayerProfileAnswer>(PlayersWire.GetMetagamePlayerProfileRoute, (tutorial, _) => Describe(tutorial));
        Add<StartUnlockingChestArgs, DefaultAnswer>(ChestsWire.StartUnlockingRoute, static (_, _) => new DefaultAnswer());
        Add<OpenChestArgs, OpenMatchChestAnswer>(ChestsWire.OpenMatchChestRoute, (tutorial, _) => OpenChest(tutorial));
        Add<DefaultArgs, DefaultAnswer>(PlayerItemsWire.MarkNotNewRoute, static (_, _) => new DefaultAnswer());
        Add<CharacterUpgradeArgs, CharacterUpgradeAnswer>(CharactersWire.UpgradeCharacterLevelRoute, (tutorial, wish) => Upgrade(tutorial, wish.Level));
        Add<DefaultArgs, DefaultAnswer>(CharactersWire.UnlockCharacterRoute, static (_, _) => new DefaultAnswer());
        Add<GetRelationshipsArgs, GetRelationshipsResponse>(FriendsWire.GetRelationshipsRoute, static (_, _) => new GetRelationshipsResponse());
        Add<DefaultArgs, DefaultAnswer>(OffersWire.GetOfferBundleRoute, static (_, _) => new DefaultAnswer());
        Add<AccountSectionsArgs, AccountSections>(AccountsWire.GetSectionsRoute, Describe);
        Add<DefaultInt32Args, DefaultAnswer>(CheatsWire.SetAdsSegmentRoute, static (_, _) => new DefaultAnswer());
    }

    [Dependency] private static partial RandomSource Random { get; }

    private MetagameConfigCollection Config => new(_getConfig(), Now);

    private static long Now => new DateTimeOffset(Runtime.Current.Time.UtcNow).ToUnixTimeSeconds();

    /// <summary>Serves a connection of the client until it is closed.</summary>
    public void Accept(Stream stream) => Task.Run(() => Converse(stream)).Forget();

    /// <summary>Ends a tutorial in the middle, because the player goes on without it. Does nothing if the player is not in the tutorial.</summary>
    /// <remarks>A real server would refuse the tutorial's access token.</remarks>
    public void BreakOff()
    {
        if (_player.AccessToken != Player.OnlyHere)
            return;

        var tutorial = LocalTutorialPlayer.FetchPlayer(_player);
        HandOver(tutorial);
        LocalTutorialPlayer.SaveLocalPlayer(_player, tutorial);
    }

    private static DefaultAnswer Note(Action change)
    {
        change();
        return new DefaultAnswer();
    }

    private GetMetagamePlayerProfileAnswer Describe(SyncPlayer tutorial) => new()
    {
        MetagamePlayerProfile = new MetagamePlayerProfile
        {
            Player = new Protos.Player { Id = tutorial.Id, Name = tutorial.Name, Score = tutorial.Trophies, MaxScore = tutorial.Trophies, League = 1 },
            DataInventory = CreateInventory(tutorial),
            DataLoadouts = CreateLoadouts(tutorial),
            Stats = new PlayerStats
            {
                WinStreakCurrent = (uint)tutorial.Wins,
                WinStreakMax = (uint)tutorial.Wins,
                CharStats = { [tutorial.SelectedCharId] = new PlayerCharStats { MatchesPlayed = TutorialConstants.Matches, MatchesWon = (uint)tutorial.Wins, Kills = (uint)tutorial.Kills } },
            },
        },
    };

    private OpenMatchChestAnswer OpenChest(SyncPlayer tutorial)
    {
        var range = Config.Source.ConfigChest.Groups[DefaultChests].Types_[TutorialConstants.ChestReward].Soft[0];
        var gold = (int)(range.Min + (range.Max - range.Min) * Random.NextDouble());
        (tutorial.Gold, tutorial.CharAmount, tutorial.Chest) = (tutorial.Gold + gold, tutorial.CharAmount + 1, false);
        return new OpenMatchChestAnswer
        {
            Rewards =
            {
                new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = (uint)gold },
                new Reward { Category = RewardCategory.Character, Type = tutorial.SelectedCharId, Amount = 1 },
            },
            MatchChests = { CreateChests(tutorial) },
        };
    }

    private static DataChest[] CreateChests(SyncPlayer tutorial)
    {
        var chests = Enumerable.Range(0, ChestPlaces).Select(static _ => new DataChest()).ToArray();
        if (tutorial.Chest)
            chests[0] = new DataChest { Type = TutorialConstants.ChestReward, League = 1 };

        return chests;
    }

    private CharacterUpgradeAnswer Upgrade(SyncPlayer tutorial, string level)
    {
        if (level is "" or TutorialConstants.FirstUpgrade)
        {
            tutorial.WeaponsDamageUpgrade[0] = 1;
            return new CharacterUpgradeAnswer { CharUpgrade = CreateUpgrade(tutorial) };
        }

        // Further upgrades follow the normal rules. They are stored, and bought again on the first real server.
        var account = CreateAccount(tutorial);
        account.Wallet.EarnGold(tutorial.Gold);
        var answer = UpgradeRules.Buy(account, tutorial.SelectedCharId, level, Now, new NoLuck());
        (tutorial.Gold, tutorial.BoughtUpgrades) = (account.Wallet.Gold, [.. tutorial.BoughtUpgrades, level]);
        return new CharacterUpgradeAnswer { CharUpgrade = answer.CharUpgrade };
    }

    /// <summary>Creates an account with the player's character, so that the normal rules can be applied.</summary>
    private PlayerAccount CreateAccount(SyncPlayer tutorial)
    {
        var account = new PlayerAccount(Config);
        CharacterRules.Earn(account, tutorial.SelectedCharId, tutorial.CharAmount);
        account.Inventory.Data.CharacterUpgrades.Clear();
        account.Inventory.Data.CharacterUpgrades.Add(CreateFirstUpgrade(tutorial));
        foreach (var level in tutorial.BoughtUpgrades)
            UpgradeRules.Give(account, tutorial.SelectedCharId, level, Now, new NoLuck());

        return account;
    }

    private DataInventory CreateInventory(SyncPlayer tutorial) => new()
    {
        SelectedCharId = tutorial.SelectedCharId,
        Characters = { new DataCharacter { Id = tutorial.SelectedCharId, Level = (uint)tutorial.CharLevel, Amount = (uint)tutorial.CharAmount, Trophies = (uint)tutorial.Trophies, IsUnlocked = true } },
        CharacterUpgrades = { CreateUpgrade(tutorial) },
    };

    private CharacterUpgrade CreateUpgrade(SyncPlayer tutorial) =>
        tutorial.BoughtUpgrades.Length == 0 ? CreateFirstUpgrade(tutorial) : UpgradeRules.Get(CreateAccount(tutorial), tutorial.SelectedCharId);

    private CharacterUpgrade CreateFirstUpgrade(SyncPlayer tutorial)
    {
        var upgrade = CharacterUpgradeExtensions.Create(Config.CharacterUpgradeConfig, tutorial.SelectedCharId, upgradeAllEnabled: false);
        (upgrade.Weapon1.Damage, upgrade.Weapon2.Damage, upgrade.Weapon3.Damage) = (tutorial.WeaponsDamageUpgrade[0], tutorial.WeaponsDamageUpgrade[1], tutorial.WeaponsDamageUpgrade[2]);
        if (tutorial.WeaponsDamageUpgrade[0] is > 0 and var level)
            upgrade.Upgrades = new Upgrade { LevelsReached = { "1.0", $"1.{level}" }, LevelsUnlocked = { $"1.{level + 1}" } };

        return upgrade;
    }

    private static DataLoadouts CreateLoadouts(SyncPlayer tutorial) =>
        new() { Loadouts = { new DataLoadout { CharId = tutorial.SelectedCharId, LoadoutId = Guid.NewGuid().ToString() } } };

    private AuthenticatePlayerAnswer Login(SyncPlayer tutorial, AuthenticatePlayerArgs args)
    {
        // A player who has finished the tutorial may reconnect here before a real server has created the account.
        var isDone = _player.AccessToken == Player.NotLinked;
        if (args.AccessToken.Length == 0 && !isDone)
        {
            tutorial.Locale = args.Locale;
            if (tutorial.TutorialStep.IsComplete)
                tutorial.TutorialStep = MetagameTutorialStepType.SelectCharacterName;
        }

        return new AuthenticatePlayerAnswer
        {
            Token = isDone ? Player.NotLinked : Player.OnlyHere,
            TimestampUtc = (ulong)Now,
            DataPlayer = new DataPlayer { Id = tutorial.Id, Name = tutorial.Name, Trophies = (uint)tutorial.Trophies, Gold = (uint)tutorial.Gold, Gems = tutorial.Gems, League = 1, Tutorial = (uint)tutorial.TutorialStep },
            DataPlayerChests = new DataPlayerChests { MatchChests = { CreateChests(tutorial) } },
            DataInventory = CreateInventory(tutorial),
            DataLoadouts = CreateLoadouts(tutorial),
            DataItems = new DataItems(),
            DataMissions = new DataMissions(),
        };
    }

    /// <summary>The account's sections, which the client reloads after a refusal.</summary>
    private AccountSections Describe(SyncPlayer tutorial, AccountSectionsArgs args)
    {
        var answer = Login(tutorial, new AuthenticatePlayerArgs { AccessToken = Player.OnlyHere });
        IMessage[] sections = [answer.DataPlayer, answer.DataPlayerChests, answer.DataInventory, answer.DataLoadouts, answer.DataItems, answer.DataMissions];
        return new AccountSections { Sections = { sections.Where(section => args.Names.Contains(section.Descriptor.Name)).ToDictionary(static section => section.Descriptor.Name, static section => section.ToByteString()) } };
    }

    /// <param name="step">The name of the completed step. A client that has received no answer may send it again.</param>
    private DefaultAnswer CompleteStep(SyncPlayer tutorial, DefaultArgs step)
    {
        if (step.Parameter.Length > 0 && step.Parameter != $"{tutorial.TutorialStep}")
            return new DefaultAnswer();

        if (tutorial.TutorialStep.IsOnBotMatchTutorialStep)
        {
            // There is room for one chest only. A player who has not opened the last one yet gets its content now.
            if (tutorial.Chest)
                OpenChest(tutorial);

            (tutorial.Gold, tutorial.Trophies, tutorial.Chest) = (tutorial.Gold + TutorialConstants.GoldReward, tutorial.Trophies + TutorialConstants.TrophiesReward, true);
        }

        tutorial.TutorialStep = tutorial.TutorialStep.Next;
        if (tutorial.TutorialStep.IsComplete)
            HandOver(tutorial);

        return new DefaultAnswer();
    }

    private DefaultAnswer CompleteTutorial(SyncPlayer tutorial, DefaultArgs args)
    {
        tutorial.Trophies = TutorialConstants.Matches * TutorialConstants.TrophiesReward;
        tutorial.Gold = TutorialConstants.InitialGold + 2 * TutorialConstants.Matches * TutorialConstants.GoldReward;
        tutorial.Gems = TutorialConstants.InitialGems + TutorialConstants.Matches;
        (tutorial.TutorialStep, tutorial.Chest, tutorial.CharAmount, tutorial.CharLevel, tutorial.BoughtUpgrades) = (MetagameTutorialStepType.Complete, false, 2, 1, []);
        HandOver(tutorial);
        return new DefaultAnswer();
    }

    /// <summary>Marks the player as ready for a real server, which creates an account with this player's
    /// gold. The gold includes the price of the upgrades, which are bought again there.</summary>
    private void HandOver(SyncPlayer tutorial)
    {
        var tree = Config.CharacterUpgradeConfig;
        tutorial.Gold += tutorial.BoughtUpgrades.Sum(level => (int)(tree.GetConfigCharUpgradeLevel(level)?.GoldCost ?? 0));

        // A lesson that was broken off and repeated counts once: home shows its features after certain numbers of matches.
        PlayerPreferences.NumberOfMatchesPlayed = Math.Min(PlayerPreferences.NumberOfMatchesPlayed, TutorialConstants.MatchesToLearn);
        _player.Save(Player.NotLinked, tutorial.Id);
    }

    /// <summary>Adds a handler that receives the stored player. Its changes are saved.</summary>
    private void Add<TArgs, TAnswer>(Route<TAnswer> route, Func<SyncPlayer, TArgs, TAnswer> answer) where TArgs : IMessage<TArgs>, new() where TAnswer : IMessage<TAnswer>, new() =>
        _routes.Add<TArgs, TAnswer>(route, (tutorial, args) => Task.FromResult(answer(tutorial, args)));

    private async Task Converse(Stream stream)
    {
        await using var connection = new ServerConnection(stream);
        await connection.Serve(Answer).ConfigureAwait(false);
    }

    /// <summary>Answers on the main thread, as preferences may only be used there.</summary>
    private Task<IMessage> Answer(string route, ReadOnlyMemory<byte> args)
    {
        var answer = new TaskCompletionSource<IMessage>(TaskCreationOptions.RunContinuationsAsynchronously);
        _runtime.Post(() => AnswerSoon(route, args, answer).Forget());
        return answer.Task;
    }

    private async Task AnswerSoon(string route, ReadOnlyMemory<byte> args, TaskCompletionSource<IMessage> answer)
    {
        await GameTask.Delay(SecondsToAnswer, Clock.Unscaled);
        var tutorial = LocalTutorialPlayer.FetchPlayer(_player);
        try
        {
            var message = await _routes.Answer(route, args, tutorial);
            LocalTutorialPlayer.SaveLocalPlayer(_player, tutorial);
            answer.SetResult(message);
        }
        catch (Exception failure)
        {
            Log.Error(route);
            answer.SetException(failure);
        }
    }

    /// <summary>A constant random source. The upgrades that the player can buy in the tutorial contain no random rewards.</summary>
    private sealed class NoLuck() : Random(0);
}
