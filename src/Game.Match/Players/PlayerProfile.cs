/*
 * Holds a player's identity, team, scores, character and equipment as settable properties. The
 * long constructor is where missing values get their fallbacks; the one for a
 * GetPlayerProfileAnswer runs through it, while the one for a ProfileDataStruct goes to
 * SetProfileData instead. Serialize and Deserialize carry the properties over the network and set
 * them directly, so the receiver takes the values as the sender settled them and only turns some
 * null texts into empty ones.
 */
using Game.Match.Animals;
using Protos;

namespace Game.Match.Players;

/// <summary>The data of one player in a match.</summary>
public sealed partial class PlayerProfile : BaseProfile
{
    private const string DefaultGroup = "default";

    public PlayerProfile(
        string? name,
        string playerId,
        string characterKey,
        string? teamId = null,
        int league = 0,
        int mmr = 0,
        int score = 0,
        int charScore = 0,
        int characterLevel = 0,
        string[]? stickerDeck = null,
        bool isSubscriber = false,
        PlayerProfileItems? items = null,
        uint skinId = 0,
        uint abTest = 0,
        PrestigeTitle prestigeTitle = PrestigeTitle.None,
        string? clanName = null,
        int loadoutSize = 0,
        ProfileCharacterUpgrade? characterUpgrade = null,
        string? activePrimalInstinct = null,
        ClanBadge? clanBadge = null,
        bool isPayingEnergy = false,
        int gemBalance = 0,
        ConsumablesMatchConfig? consumablesConfig = null,
        int matchMakerCharScore = 0,
        string? gameModeSlotsGroup = null)
    {
        Name = name;
        PlayerId = playerId;
        CharacterKey = characterKey;
        // A player without a team becomes a team of one: with playerId p7 and no teamId, TeamId is
        // p7. Empty counts as missing, because an unset Protobuf string reads as empty, not null.
        TeamId = string.IsNullOrEmpty(teamId) ? playerId : teamId;
        League = league;
        CharMMR = mmr;
        Score = score;
        CharScore = charScore;
        CharacterLevel = characterLevel;
        // Only null brings the three default stickers. A deck that is there but empty stays empty.
        StickerDeck = stickerDeck ?? ["default_type0", "default_type1", "default_type2"];
        IsSubscriber = isSubscriber;
        // Property initializers run before this body, so on null the empty message made there
        // stays. Items, CharacterUpgrade, ClanBadge and ConsumablesConfig are thus not null after
        // this constructor, which WriteMessage and HasItem need.
        Items = items ?? Items;
        SkinId = skinId;
        AbTest = abTest;
        PrestigeTitle = prestigeTitle;
        ClanName = clanName;
        LoadoutSize = loadoutSize;
        CharacterUpgrade = characterUpgrade ?? CharacterUpgrade;
        ActivePrimalInstinct = activePrimalInstinct;
        ClanBadge = clanBadge ?? ClanBadge;
        IsPayingEnergy = isPayingEnergy;
        GemBalance = gemBalance;
        ConsumablesConfig = consumablesConfig ?? ConsumablesConfig;
        // Anything below 1 counts as not given: 0 with a charScore of 340 gives 340, while 500
        // stays 500.
        MatchMakerCharScore = matchMakerCharScore < 1 ? charScore : matchMakerCharScore;
        GameModeSlotsGroup = string.IsNullOrEmpty(gameModeSlotsGroup) ? DefaultGroup : gameModeSlotsGroup;
    }

    /// <summary>
    /// Arguments go by position. League, mmr, score, charScore and characterLevel are neighbouring
    /// int parameters, so a swap among them would compile and go unnoticed. A missing StickerDeck
    /// message passes null and so brings the default stickers.
    /// </summary>
    public PlayerProfile(GetPlayerProfileAnswer answer)
        : this(
            answer.Name,
            answer.Id,
            answer.Char,
            answer.TeamId,
            answer.League,
            answer.ActiveCharMmr,
            answer.Score,
            answer.ActiveCharScore,
            answer.ActiveCharLevel,
            answer.StickerDeck?.Stickers.ToArray(),
            answer.IsSubscriber,
            answer.Items,
            answer.ActiveCharSkin,
            answer.AbTest,
            answer.PrestigeTitle,
            answer.ClanName,
            answer.ActiveCharLoadoutSize,
            answer.CharacterUpgrade,
            answer.ActivePrimalInstinct,
            answer.ClanBadge,
            answer.IsPayingEnergy,
            answer.GemBalance,
            answer.ConsumablesConfig,
            answer.MatchMakerScore,
            answer.GameModeSlotsGroup)
    {
    }

    public PlayerProfile(ProfileDataStruct data) => SetProfileData(data);

    public string? Name { get; set; }
    public string PlayerId { get; set; } = "";
    public string CharacterKey { get; set; } = "";
    public uint SkinId { get; set; }

    /// <summary>The id of the player's team; the player's own id in matches without teams.</summary>
    public string TeamId { get; set; } = "";

    public int League { get; set; }
    public int CharMMR { get; set; }
    public int Score { get; set; }
    public int CharScore { get; set; }
    public int MatchMakerCharScore { get; set; }
    public int CharacterLevel { get; set; }
    public uint AbTest { get; set; }
    public string[] StickerDeck { get; set; } = [];
    public bool IsSubscriber { get; set; }
    public PlayerProfileItems Items { get; set; } = new();
    public PrestigeTitle PrestigeTitle { get; set; }
    public string? ClanName { get; set; }
    public ClanBadge ClanBadge { get; set; } = new();
    public ProfileCharacterUpgrade CharacterUpgrade { get; set; } = new();
    public string? ActivePrimalInstinct { get; set; }
    public int LoadoutSize { get; set; }
    public bool IsPayingEnergy { get; set; }
    public string GameModeSlotsGroup { get; set; } = "";
    public int GemBalance { get; set; }
    public ConsumablesMatchConfig ConsumablesConfig { get; set; } = new();

    /// <summary>
    /// Built anew on each read, so it follows later changes of CharacterKey and SkinId.
    /// </summary>
    public CharacterId CharacterId => new(CharacterKey, SkinId);

    /// <summary>
    /// Goes through the items until a key matches exactly, case included; a profile without items
    /// gives false.
    /// </summary>
    public bool HasItem(string name) => Items.Items.Any(item => item.Key == name);
}
