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

/// <summary>The metagame of a single machine: guests come and play, nothing is kept.</summary>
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

    /// <summary>Those that players' programs are made of, but for what only shows things.</summary>
    private static readonly Assembly[] Game = [typeof(GameAnalytics).Assembly, typeof(PopupTool).Assembly, typeof(MatchFactory).Assembly, typeof(MetagameCacheCollection).Assembly, typeof(MainMenuController).Assembly];

    public static ConfigGameInfo Config => LocalMetagameConfigClient.GetLocalGameConfig();

    /// <summary>What servers of accounts offer their players.</summary>
    public static OfferPlan Offers => (OfferPlan)OfferPlans.Read(OfferFile);

    /// <summary>What else they have for players in the course of time, by the file that plans it.</summary>
    public static IReadOnlyDictionary<string, IMessage> Plans => PlanFiles.ToDictionary(static plan => plan.Key, static plan => plan.Value.Read(plan.Key));

    /// <summary>What files can name that people edit.</summary>
    /// <param name="findOwnPopups">Finds popups beside those that come with the game.</param>
    public static KnownNames FindNames(ConfigGameInfo config, OfferPlan offers, IReadOnlyDictionary<string, IMessage> plans, Func<IEnumerable<string>> findOwnPopups)
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        var popups = new Lazy<string[]>(() => content.FoldersIn($"{AccountHost.FilesFolder}/popups"));
        return new KnownNames(config, offers, [.. plans.Values], static () => AnalyticsEventAttribute.FindNames(Game), () => [.. popups.Value.Union(findOwnPopups())], CustomFieldFetcher.Names);
    }

    /// <summary>What is wrong with all that people write as JSON, and players get from servers of accounts.</summary>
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

    /// <summary>The same, but for what whoever runs a server may replace while it runs.</summary>
    public static IEnumerable<string> FindMistakesInNumbers(KnownNames? names)
    {
        IReadOnlyList<EditedCheck> checks = names == null ? [] : [EditedCheck.Of<Reward>(names.Rewards.Check), NumberCheck.Create(), SettingsCheck.OfModes(), EditedCheck.Of<ConfigAbTests>(new AbTestCheck([.. Game, typeof(PlayerAccount).Assembly, typeof(AccountServer).Assembly]).Find), .. SaleCheck.Create(names)];
        return LocalMetagameConfigClient.FindMistakes(checks)
            .Concat(PlanFiles.Append(KeyValuePair.Create<string, IPlanFile>(OfferFile, OfferPlans)).SelectMany(plan => LocalMetagameConfigClient.FindMistakes(plan.Key, plan.Value.Format with { Checks = checks })))
            .Concat(FindHiddenOffers())
            .Concat(SettingsCheck.Find());
    }

    /// <summary>None while some file makes no sense, which is then told of it.</summary>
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

    /// <summary>Offers that come by themselves go where their kind belongs.</summary>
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

    /// <summary>The cluster as a match server in this program sees it.</summary>
    /// <param name="isPublic">Guests who do not know each other may come.</param>
    public static QuenzaClusterServer CreateCluster(string gameMode, bool isPublic = false)
    {
        var cluster = new QuenzaClusterServer(new GuestBus(new GuestServer(gameMode, Config, allowsLuggage: !isPublic || Runtime.Current.Get<ServerDefines>().GuestLuggage)));
        cluster.AddServer("local");
        return cluster;
    }

    /// <summary>Complains of a game mode that there is not.</summary>
    public static bool HasMode(string mode)
    {
        var modes = Runtime.Current.Get<AssetDatabase>().Load<RulesetsData>(nameof(RulesetsData))!.Rulesets.Select(static ruleset => ruleset.RulesetName);
        if (modes.Contains(mode))
            return true;

        Console.Error.WriteLine($"There is no mode \"{mode}\". There are: {string.Join(", ", modes)}.");
        return false;
    }

    /// <summary>Makes the player a guest with the animal of his choice.</summary>
    /// <exception cref="SettingException">There is no such animal, or nothing such to play with.</exception>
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

    /// <summary>The message that a file of plans holds. Its description takes long to make, and only who looks for mistakes needs it.</summary>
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
