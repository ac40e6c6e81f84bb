using Game.Account.AbTests;
using Game.Account.Configuration;
using Game.Account.Players;
using Google.Protobuf;
using Protos;

namespace Game.Account;

/// <summary>All that a player owns and has done, section by section, with the configuration that holds for him.</summary>
/// <remarks>
/// The server keeps one and the player's program a copy. The rules of the second game work on nothing else, so that both reach the same numbers.
/// A section is found by its message; a server adds some of its own that no client gets.
/// </remarks>
/// <param name="stored">Finds by its name what a section held when the account was last open.</param>
public sealed class PlayerAccount(MetagameConfigCollection config, Func<string, ByteString?>? stored = null) : IAbTestGroups
{
    private readonly Dictionary<Type, ISection> _sections = [];
    private readonly List<ISection> _touched = [];
    private Wallet? _wallet;
    private int _holds;

    /// <summary>A section has changed; for who keeps accounts, not for screens.</summary>
    public event Action<ISection>? SectionTouched;

    /// <summary>A rule has done something beside changing sections that somebody may want to report; each thing has a record of its own.</summary>
    public event Action<object>? Happened;

    /// <summary>Somebody looks at the configuration.</summary>
    public event Action? ReadingConfig;

    public MetagameConfigCollection Config
    {
        get
        {
            ReadingConfig?.Invoke();
            return config;
        }
    }

    public Wallet Wallet => _wallet ??= new Wallet(this);

    /// <summary>Those that somebody has asked for.</summary>
    public IReadOnlyCollection<ISection> Sections => _sections.Values;

    public Section<DataPlayer> Player => Get<DataPlayer>();
    public Section<DataInventory> Inventory => Get<DataInventory>();
    public Section<DataPlayerChests> Chests => Get<DataPlayerChests>();
    public Section<DataMissions> Missions => Get<DataMissions>();
    public Section<DataItems> Items => Get<DataItems>();
    public Section<DataLoadouts> Loadouts => Get<DataLoadouts>();
    public Section<DataClan> Clan => Get<DataClan>();
    public Section<DataPiggyBank> PiggyBank => Get<DataPiggyBank>();
    public Section<Subscription> Subscription => Get<Subscription>();
    public Section<DataSeason> Season => Get<DataSeason>();
    public Section<DataEvents> Events => Get<DataEvents>();
    public Section<DataPlayerStickers> Stickers => Get<DataPlayerStickers>();
    public Section<DataBattlePassRoad> BattlePassRoad => Get<DataBattlePassRoad>();
    public Section<DataAbTests> AbTests => Get<DataAbTests>();
    public Section<DataUnlockedFeatures> UnlockedFeatures => Get<DataUnlockedFeatures>();
    public Section<DataOfferBundles> Offers => Get<DataOfferBundles>();
    public Section<PlayerAdsInfo> Ads => Get<PlayerAdsInfo>();

    /// <summary>Any section by its message, made when it is first asked for.</summary>
    public Section<T> Get<T>() where T : class, IMessage<T>, new()
    {
        if (_sections.TryGetValue(typeof(T), out var known))
            return (Section<T>)known;

        var section = new Section<T>(this);
        if (stored?.Invoke(section.Name) is { } bytes)
            ((ISection)section).Read(bytes);

        _sections.Add(typeof(T), section);
        return section;
    }

    public string GetAbTestGroupByKey(string key) => AbTests.Data.Groups.TryGetValue(key, out var group) ? group : config.AbTestConfig.GetAbTestGroupByKey(key);

    /// <summary>The groups of all A/B tests, those that the server has named and the others.</summary>
    public IReadOnlyDictionary<string, string> GetAllAbTests() => config.AbTestConfig.GetAbTestDefaults().Keys.Union(AbTests.Data.Groups.Keys).ToDictionary(static key => key, GetAbTestGroupByKey);

    /// <summary>Gives a section other data, without a look at what it held.</summary>
    public void Replace<T>(T data) where T : class, IMessage<T>, new()
    {
        if (!_sections.TryGetValue(typeof(T), out var section))
            _sections.Add(typeof(T), section = new Section<T>(this));

        ((Section<T>)section).Replace(data);
    }

    /// <summary>Keeps notices back until the result is disposed of; then each section that changed tells once, in the order of the first changes.</summary>
    public Held Hold()
    {
        _holds++;
        return new Held(this);
    }

    /// <summary>Takes over what the server says of some sections, by their names.</summary>
    public void Replace(IReadOnlyDictionary<string, ByteString> sections)
    {
        using var _ = Hold();
        foreach (var section in _sections.Values.ToArray())
        {
            if (!sections.TryGetValue(section.Name, out var data) || section.Message.ToByteString().Equals(data))
                continue;

            section.Read(data);
            Note(section);
        }
    }

    public void Tell(object whatHappened) => Happened?.Invoke(whatHappened);

    /// <summary>An account on which something can be tried: some sections are copies, the others stay those of this one.</summary>
    /// <param name="isCopied">Tells by the message whether a section is copied.</param>
    public PlayerAccount Copy(Func<Type, bool> isCopied)
    {
        var copy = new PlayerAccount(config, stored);
        foreach (var (type, section) in _sections)
            copy._sections.Add(type, isCopied(type) ? section.CopyTo(copy) : section);

        return copy;
    }

    internal void Note(ISection section)
    {
        SectionTouched?.Invoke(section);
        if (_holds == 0)
            section.Tell();
        else if (!_touched.Contains(section))
            _touched.Add(section);
    }

    private void Release()
    {
        if (--_holds > 0)
            return;

        // Whoever hears of a change may make another one.
        ISection[] touched = [.. _touched];
        _touched.Clear();
        foreach (var section in touched)
            section.Tell();
    }

    /// <summary>The time during which notices are kept back.</summary>
    public struct Held : IDisposable
    {
        private PlayerAccount? _account;

        internal Held(PlayerAccount account) => _account = account;

        public void Dispose()
        {
            _account?.Release();
            _account = null;
        }
    }
}
