using System.Reflection;
using Backend.Blasts;
using Backend.Chests;
using Backend.Collections;
using Backend.Events;
using Backend.Hosting;
using Backend.Matches;
using Backend.Modes;
using Backend.SagaMaps;
using Backend.Shop;
using Backend.TowerOfFortune;
using Backend.Web;
using Game.Account;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Shop;
using Game.LiveOps.Popups;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Rulesets;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.RemoteActions;
using Google.Protobuf;
using Protos;
using Thicket.Content;

namespace Thicket.Serve;

/// <summary>The metagame of a single machine, where guests play and nothing is stored.</summary>
internal static class LocalMetagame
{
    private const string OfferFile = "offers";

    private static readonly PlanFile<OfferPlan> OfferPlans = new(OfferPlan.Parser);

    private static readonly Dictionary<string, IPlanFile> PlanFiles = new()
    {
        ["events"] = new PlanFile<EventPlan>(EventPlan.Parser),
        ["promotions"] = new PlanFile<PromotionPlan>(PromotionPlan.Parser),
        ["won-chests"] = new PlanFile<ChestPlan>(ChestPlan.Parser),
        ["battle-pass"] = new PlanFile<PlayerBattlePass>(PlayerBattlePass.Parser),
        ["blast"] = new PlanFile<BlastPlan>(BlastPlan.Parser),
        ["album"] = new PlanFile<AlbumPlan>(AlbumPlan.Parser),
        ["saga-map"] = new PlanFile<SagaMapPlan>(SagaMapPlan.Parser),
        ["tower"] = new PlanFile<TowerPlan>(TowerPlan.Parser),
        ["new-modes"] = new PlanFile<NewModePlan>(NewModePlan.Parser),
    };

    /// <summary>The assemblies of the client, without those that only display something.</summary>
    private static readonly Assembly[] Game = [typeof(GameAnalytics).Assembly, typeof(PopupTool).Assembly, typeof(MatchFactory).Assembly, typeof(MetagameCacheCollection).Assembly, typeof(MainMenuController).Assembly];

    public static ConfigGameInfo Config => LocalMetagameConfigClient.GetLocalGameConfig();

    /// <summary>The offers of account servers to their players.</summary>
    public static OfferPlan Offers => (OfferPlan)OfferPlans.Read(OfferFile);

    /// <summary>The other plans of account servers, such as events and passes, by file name.</summary>
    public static IReadOnlyDictionary<string, IMessage> Plans => PlanFiles.ToDictionary(static plan => plan.Key, static plan => plan.Value.Read(plan.Key));

    /// <summary>Returns the names that edited files can refer to.</summary>
    /// <param name="findOwnPopups">Finds the operator's popups, in addition to those of the game.</param>
    public static KnownNames FindNames(ConfigGameInfo config, OfferPlan offers, IReadOnlyDictionary<string, IMessage> plans, Func<IEnumerable<string>> findOwnPopups)
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        var popups = new Lazy<string[]>(() => content.FoldersIn($"{AccountHost.FilesFolder}/popups"));
        return new KnownNames(config, offers, [.. plans.Values], static () => AnalyticsEventAttribute.FindNames(Game), static name => AnalyticsEventAttribute.FindParameters(Game, name), () => [.. popups.Value.Union(findOwnPopups())], CustomFieldFetcher.Names);
    }

    /// <summary>Returns the mistakes in all edited JSON files that account servers send to players.</summary>
    public static IEnumerable<string> FindMistakes()
    {
        var names = FindNames();
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        return FindMistakesInNumbers(names).Concat(
            from file in EditedFormats.All(names)
            let path = $"{AccountHost.FilesFolder}/{file.Key}"
            let text = content.ReadFile(path)
            where text != null
            from mistake in new EditedJson(path, new TextAsset(text).Text, file.Value).Mistakes
            select mistake);
    }

    /// <summary>Returns the same mistakes without those in files that operators can replace while the server runs.</summary>
    public static IEnumerable<string> FindMistakesInNumbers(KnownNames? names)
    {
        var checks = names == null ? [] : CreateChecks(names);
        return LocalMetagameConfigClient.FindMistakes(checks)
            .Concat(PlanFiles.Append(KeyValuePair.Create<string, IPlanFile>(OfferFile, OfferPlans)).SelectMany(plan => LocalMetagameConfigClient.FindMistakes(plan.Key, plan.Value.Format with { Checks = checks })))
            .Concat(FindHiddenOffers())
            .Concat(SettingsCheck.Find());
    }

    private static IReadOnlyList<EditedCheck> CreateChecks(KnownNames names)
    {
        var texts = new KnownTexts();
        return
        [
            EditedCheck.Of<Reward>(names.Rewards.Check),
            .. EditedCheck.General,
            texts.CheckKeys(),
            EditedCheck.Of<ConfigCharUpgradeWeaponAttribute>(upgrade => texts.Check(ConfigCharUpgradeWeaponAttribute.AttributeIdFieldNumber, upgrade.AttributeId)),
            SettingsCheck.OfModes(),
            EditedCheck.Of<ConfigReport>(report => report.Reasons.SelectMany(reason => texts.Check(ConfigReport.ReasonsFieldNumber, reason.Value).Select(mistake => mistake with { Entry = reason.Key }))),
            EditedCheck.Of<ConfigAbTests>(new AbTestCheck([.. Game, typeof(PlayerAccount).Assembly, typeof(AccountServer).Assembly]).Find),
            .. PlanCheck.Create(names, texts),
            .. SaleCheck.Create(names, texts),
            .. ItemCheck.Create((int)Config.ConfigItems.MaxLevel, texts),
        ];
    }

    /// <summary>The names that edited files may refer to; none while a file is invalid, which is reported elsewhere.</summary>
    private static KnownNames? FindNames()
    {
        try
        {
            return FindNames(Config, Offers, Plans, static () => []);
        }
        catch (EditedJsonException)
        {
            return null;
        }
    }

    /// <summary>Finds offers of an unknown kind, which no screen would show.</summary>
    private static IEnumerable<string> FindHiddenOffers()
    {
        if (LocalMetagameConfigClient.FindMistakes(OfferFile, OfferPlans.Format).Count > 0)
            return [];

        string[] places = [OfferBundles.Daily, OfferBundles.League, OfferBundles.Huge];
        string[] shelves = [OfferBundles.Scheduled, OfferBundles.Event, OfferBundles.SpecialAccess];
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        return from bundle in Offers.Bundles
               where !bundle.IsOnDemand && !places.Contains(bundle.Kind) && !shelves.Any(shelf => bundle.Kind.StartsWith(shelf, StringComparison.Ordinal))
               select $"{content.Blame(OfferFile, bundle.Kind, $"Nobody sees \"{bundle.Name}\", since there is no kind \"{bundle.Kind}\". It is {string.Join(", ", places)}, or begins with {string.Join(", ", shelves)}.")}";
    }

    /// <summary>Creates the cluster for a match server in this program.</summary>
    public static QuenzaClusterServer CreateCluster(string gameMode)
    {
        var cluster = new QuenzaClusterServer(new GuestBus(new GuestServer(gameMode, Config)));
        cluster.AddServer("local");
        return cluster;
    }

    /// <summary>Whether the game mode exists. If not, prints the existing ones.</summary>
    public static bool HasMode(string mode)
    {
        var modes = Runtime.Current.Get<AssetDatabase>().Load<RulesetsData>(nameof(RulesetsData))!.Rulesets.Select(static ruleset => ruleset.RulesetName);
        if (modes.Contains(mode))
            return true;

        Console.Error.WriteLine($"There is no mode \"{mode}\". There are: {string.Join(", ", modes)}.");
        return false;
    }

    /// <summary>Creates a guest with the chosen animal.</summary>
    /// <exception cref="SettingException">The animal or a part of the luggage does not exist, or the luggage is too large.</exception>
    public static PlayerCredentials CreatePlayer(RoleOptions options)
    {
        CharacterEnum[] animals = [.. Config.ConfigChars.Select(static character => CharacterId.Default(character.Id).CharacterEnum).Where(static animal => animal != CharacterEnum.None)];
        if (!Enum.TryParse<CharacterEnum>(options.Animal, ignoreCase: true, out var animal) || !animals.Contains(animal))
            throw new SettingException($"There is no animal \"{options.Animal}\". There are those of content/animals/CharactersConfigData.xml: {string.Join(", ", animals)}.");

        if (GuestLuggage.FindUnknown(options.Luggage, Config) is { } unknown)
            throw new SettingException($"There is no \"{unknown}\" to play with. There are: {string.Join(", ", GuestLuggage.GetKnown(Config))}.");

        var pass = GuestPass.Create(animal.ToCharacterId()!, options.Name, options.Luggage);
        if (GuestPass.Read(pass.AccessToken) == null)
            throw new SettingException($"Nobody can carry as much as \"{options.Luggage}\".");

        return new PlayerCredentials(pass.AccessToken, pass.PlayerId);
    }

    /// <summary>A file of plans. Its format takes long to create, and only the search for mistakes needs it.</summary>
    private interface IPlanFile
    {
        EditedFormat Format { get; }
        IMessage Read(string name);
    }

    private sealed class PlanFile<T>(MessageParser<T> parser) : IPlanFile
        where T : IMessage<T>, new()
    {
        public EditedFormat Format => new(new T().Descriptor);
        public IMessage Read(string name) => LocalMetagameConfigClient.Read(name, parser);
    }
}
