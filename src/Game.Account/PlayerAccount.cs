using Game.Account.AbTests;
using Game.Account.Configuration;
using Game.Account.Players;
using Google.Protobuf;
using Protos;

namespace Game.Account;

/// <summary>A player's account: all possessions and progress in sections, with the configuration that applies to the player.</summary>
/// <remarks>
/// The server has the original, and the client a copy. The rules of the metagame use nothing else, so both sides compute the same results.
/// Each section is identified by its message type. A server has further sections that clients never receive.
/// </remarks>
/// <param name="stored">Returns the stored data of a section by name; null for a new one.</param>
public sealed class PlayerAccount(MetagameConfigCollection config, Func<string, ByteString?>? stored = null) : IAbTestGroups
{
    private readonly Dictionary<Type, ISection> _sections = [];
    private readonly List<ISection> _touched = [];
    private Wallet? _wallet;
    private int _holds;

    /// <summary>Raised at once for each change of a section. Meant for storing
    /// accounts, not for screens, which use the section's own event.</summary>
    public event Action<ISection>? SectionTouched;

    /// <summary>Raised for results of rules that go beyond changed sections and may be reported, each with its own record type.</summary>
    public event Action<object>? Happened;

    /// <summary>Raised when the configuration is read.</summary>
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

    /// <summary>All sections that have been accessed so far.</summary>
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

    /// <summary>The section of a message type, loaded at first access.</summary>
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

    /// <summary>The player's groups in all A/B tests, assigned by the server or by default.</summary>
    public IReadOnlyDictionary<string, string> GetAllAbTests() => config.AbTestConfig.GetAbTestDefaults().Keys.Union(AbTests.Data.Groups.Keys).ToDictionary(static key => key, GetAbTestGroupByKey);

    /// <summary>Replaces a section's data without loading the previous data.</summary>
    public void Replace<T>(T data) where T : class, IMessage<T>, new()
    {
        if (!_sections.TryGetValue(typeof(T), out var section))
            _sections.Add(typeof(T), section = new Section<T>(this));

        ((Section<T>)section).Replace(data);
    }

    /// <summary>Delays the sections' change events until the result is disposed. Each
    /// changed section then raises one event, in the order of the first changes.</summary>
    public Held Hold()
    {
        _holds++;
        return new Held(this);
    }

    /// <summary>Applies sections from the server, by name. Unchanged sections raise no event.</summary>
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

    /// <summary>Creates an account for trying out changes. Some sections are copied, and the others are shared with this account.</summary>
    /// <param name="isCopied">Tells by message type which sections are copied.</param>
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

        // An event handler may cause further changes.
        ISection[] touched = [.. _touched];
        _touched.Clear();
        foreach (var section in touched)
            section.Tell();
    }

    /// <summary>Delays change events until it is disposed.</summary>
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
