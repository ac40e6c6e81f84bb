using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Prestige;
using Game.Account.TrophyRoad;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>The road of an animal, with its ranks up to master and grand master.</summary>
public sealed partial class MasteryRoad : Road
{
    public MasteryRoad(string charId)
    {
        CharId = charId;
        Steps = [.. Caches.Account.Config.TrophyRoadConfig.CharacterItems.Select((item, index) => new MasteryStep(this, index, item))];
    }

    public override string CharId { get; }

    public override IReadOnlyList<RoadStep> Steps { get; }

    public override int Trophies => (int)(Own?.Trophies ?? 0);
    public override int BestTrophies => (int)Math.Max(Own?.SeasonMaxTrophies ?? 0, Own?.Trophies ?? 0);
    public override int Claimed => (int)(Own?.TrophyRoadScore ?? 0);

    /// <summary>The most trophies that the animal has ever had.</summary>
    [Bind] public int RecordTrophies => (int)Math.Max(Own?.MaxTrophies ?? 0, BestTrophies);
    [Bind] public float RecordPlace => PlaceOf(RecordTrophies);

    /// <summary>The place above which trophies are reset to the threshold at the end of a season.</summary>
    [Bind] public float MasterPlace => PlaceOf(Threshold) - 0.5f;

    /// <summary>The end of the landscape, which continues after the last step.</summary>
    [Bind] public float Beyond => End + 12;

    /// <summary>The number of trophies below which the animal cannot fall; 0 if there is no limit.</summary>
    [Bind]
    public int SafeTrophies => Own is { IsUnlocked: true } own && Caches.Account.GetTrophyDropModel((int)own.Trophies, RecordTrophies, 0) is { Enabled: true } model ? model.MinTrophies : 0;

    [Bind] public float SafePlace => PlaceOf(SafeTrophies);

    internal int Threshold => Caches.Account.Config.SeasonConfig.TrophyResetThreshold;

    private DataCharacter? Own => CharacterRules.Find(Caches.Account, CharId) is { IsUnlocked: true } own ? own : null;

    public override Task<CollectedRewards> Collect() => Client.CollectReward(CharId);

    protected override int? FindNext() => Own is { } own ? TrophyRoadRules.FindNextReward(Caches.Account, own)?.Trophies : null;

    internal PrestigeTitle TitleAt(int trophies) => Caches.Account.Config.PrestigeConfig.GetTitleForMasteryRoadStep(trophies);
}

/// <summary>A step of an animal's road, which can bring a title.</summary>
public sealed class MasteryStep(MasteryRoad road, int index, MasteryItem item)
    : RoadStep(road, index, item.Trophies, [.. item.Rewards.Select(reward => TrophyRoadRules.ForCharacter(reward, road.CharId))])
{
    [Bind] public string Animal => road.CharId;
    [Bind] public PrestigeTitle Prestige => road.TitleAt(item.Trophies);
    [Bind] public bool HasTitle => Prestige != PrestigeTitle.None || item.Trophies == road.Threshold;

    [Bind]
    public string TitleName => Prestige != PrestigeTitle.None ? Localize(Prestige.LocalizationKey())
        : item.Trophies == road.Threshold ? Localize("master_character") : "";

    public override bool IsGreat => HasTitle;
}
