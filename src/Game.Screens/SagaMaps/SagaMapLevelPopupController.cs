using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Account;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Metagame.Players;
using Game.Metagame.SagaMaps;
using Game.Metagame.Shop;
using Game.Platform.Assets;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.SagaMaps;

/// <summary>Lists the missions of a level, with their rewards.</summary>
[Screen("SagaMapMissionTooltips")]
public sealed partial class SagaMapLevelPopupController : ViewControllerImplementation<SagaMapLevelTooltipView>, IAbout<int>
{
    private const string OfferSuffix = "_pop_offer";

    /// <summary>Distance of the arrow from the middle of the screen, in design units, where the box begins.</summary>
    private const float ArrowLeftOfMiddle = 377;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameSagaMapClient Client { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MatchEntry Matches { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }

    private readonly Derived<IReadOnlyList<SagaMapMissionRow>> _missions;
    private readonly Derived<ShownCharacter> _character;

    public SagaMapLevelPopupController()
    {
        _missions = new(() => [.. Map.GetMissions(Number).Select(mission => new SagaMapMissionRow(new SagaMapMission(mission), IsLocked))]);
        _character = new(() => new ShownCharacter(Level.CharId));
    }

    Type IAbout.ModelType => typeof(int);

    /// <summary>The rewards that the player has claimed here.</summary>
    public SagaMapLoot? Loot { get; private set; }

    [Bind] public int Number { get; private set; }

    /// <summary>Whether a request is pending.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    /// <summary>Whether the shop has an offer with the level's animal, which makes the missions faster.</summary>
    [Bind] public partial bool IsForSale { get; private set; }

    /// <summary>The height of the level above the middle of the screen, in design units.</summary>
    [Bind] public partial float Height { get; set; }

    /// <summary>The position of the arrow that points from the box to the level, relative to the middle of the screen.</summary>
    [Bind] public Vector2 Arrow => new(-ArrowLeftOfMiddle, Height);

    [Bind] public string Title => Localize("saga_map_level", Number);
    [Bind] public string Description => Localize($"saga_map_{Level.MissionsGroup}");
    [Bind] public ShownCharacter Character => _character.Value;
    [Bind] public Reward Reward => Level.Reward;
    [Bind] public IReadOnlyList<SagaMapMissionRow> Missions => _missions.Value;
    [Bind] public float Done => Missions.Count(static mission => mission.IsDone);
    [Bind] public float Total => Missions.Count;

    [Bind] public bool IsLocked => State == SagaMapLevelStateEnum.Locked;
    [Bind] public bool IsCompleted => State == SagaMapLevelStateEnum.Completed;
    [Bind] public string Requirement => Localize("saga_map_collect_more_points_to_unlock", Level.StarsRequired);
    [Bind] public bool IsSelected => Map.IsSelected(Number) && !IsCompleted;

    [Bind] public bool CanClaim => Map.HasRewardsToClaim(Number);
    [Bind] public bool CanSelect => !IsCompleted && Map.IsSelectable(Number);
    [Bind] public bool CanPlay => State == SagaMapLevelStateEnum.Unlocked && (!Map.IsModeSelectOneLevel || IsSelected) && Downloads is not { HasAssetsToDownload: true };

    /// <summary>Shows that missions progress faster with the level's animal. Locked levels show how to unlock them instead.</summary>
    [Bind] public bool HasBonus => !IsCompleted && !IsLocked && Bonus > 1;

    [Bind] public string BonusText => $"x{Bonus}";
    [Bind] public string BonusLabel => Localize(CanEquip ? "equip_character" : CanBuy ? "get_character" : "faster_with_character", Character.Noun);
    [Bind] public bool CanEquip => HasBonus && Character is { IsOwned: true, IsSelected: false };
    [Bind] public bool CanBuy => HasBonus && IsForSale && !Character.IsOwned;
    [Bind] public bool CanChange => CanEquip || CanBuy;

    private SagaMap Map => field = Caches.SagaMapCache.Map ?? field!;
    private SagaMapLevel Level => Map.GetLevel(Number)!;
    private SagaMapLevelStateEnum State => Map.GetState(Number);
    private int Bonus => Map.GetBonus(Level.CharId);

    void IAbout.Take(object model) => Number = (int)model;

    protected override void Present()
    {
        base.Present();
        if (HasBonus && !Character.IsOwned)
            FindOffer().Forget();
    }

    [Handler] private void Select() => Ask(async () => await Client.SelectLevel(Number)).Forget();

    [Handler]
    private void Claim() => Ask(async () =>
    {
        Loot = await Client.ClaimLevelReward(Number);
        Close();
    }).Forget();

    [Handler]
    private void Play()
    {
        if (Caches.TeamCache.ActualGameMode is { } mode && (mode.TeamSize > 1 || mode.Type.IsEventGameMode()))
            Wireframe.ShowMessage("forbidden_in_current_game_mode", ToastMessageType.ForbiddenAction);
        else if (!IsWaiting)
            Matches.Play(new MatchWish { IsFromSagaMap = true });
    }

    [Handler] private void Equip() => Player.ChangePlayerChar(Character.Id).Forget();

    [Handler]
    private async Task Buy()
    {
        if (await FindOffer() is not { } offer)
        {
            Wireframe.ShowMessage("error_connection_message", ToastMessageType.Error);
            return;
        }

        if (Purchases.IsOnItsWay(offer.OfferProduct))
            return;

        var (player, character) = (Player, Character);
        Close();
        if (await Screens.Open<SpecialOfferPopupViewController>(new SpecialOffer(SpecialOfferKind.SpecialAccess, offer) { LeadsToShop = false }) is { IsBought: true } && character.IsOwned)
            await player.ChangePlayerChar(character.Id);
    }

    /// <summary>Returns the offer with the level's animal; null if there is none, or no connection.</summary>
    private async Task<MetagameOffer?> FindOffer()
    {
        MetagameOffer? offer = null;
        try
        {
            if (await Shop.FetchPublicOfferBundles($"{Level.CharId}{OfferSuffix}", ""))
                offer = Caches.ShopCache.PublicOffers.Find(one => one.OfferProduct.Rewards.Any(reward => reward.Category == RewardCategory.Character && reward.Type == Level.CharId));
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The button stays hidden.
        }

        IsForSale = offer != null;
        return offer;
    }

    /// <summary>Sends a request, unless another one is pending. After a refusal the map is loaded again.</summary>
    private async Task Ask(Func<Task> wish)
    {
        if (IsWaiting)
            return;

        IsWaiting = true;
        try
        {
            await wish();
        }
        catch (RequestException refusal) when (refusal.IsRefusal)
        {
            // The player has claimed the reward on another device. The account is being updated.
            Wireframe.ShowMessage("claim_reward_already_claimed", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("error_connection_message", ToastMessageType.Error);
        }
        finally
        {
            IsWaiting = false;
        }
    }

    [Sample] private static int Sample() => 4;

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        var mission = SagaMapSamples.Furnish(account).GetMissions(4)[0];
        mission.Score = mission.TargetScore;
    }
}

/// <summary>The popup with the missions, beside its level on the map.</summary>
public sealed partial class SagaMapLevelTooltipView : FramedView;

/// <summary>A mission as a row: <c>&lt;SagaMapTooltipMissionView mission="{this}"/&gt;</c>.</summary>
public sealed partial class SagaMapMissionRow(SagaMapMission mission, bool isLocked)
{
    [Bind] public string Title => mission.GetMissionNameLocalizedUnformatted();
    [Bind] public string ColorfulTitle => mission.GetMissionNameLocalized();
    [Bind] public string Stars => $"{mission.Stars}";
    [Bind] public Reward Reward => mission.Reward;
    [Bind] public float Score => mission.Claimed ? 1 : Math.Min(mission.Score, mission.TargetScore);
    [Bind] public float Goal => mission.Claimed ? 1 : Math.Max(1, mission.TargetScore);
    [Bind] public string Progress => mission.Claimed ? Localize("collected") : string.Create(CultureInfo.InvariantCulture, $"{Math.Min(mission.Score, mission.TargetScore):N0}/{mission.TargetScore:N0}");
    [Bind] public bool IsDone => mission.IsDone;
    [Bind] public bool IsReady => mission.CanBeClaimed;
    [Bind] public bool IsClaimed => mission.Claimed;
    [Bind] public bool IsLocked => isLocked;
}

/// <summary>The row of a mission, with its reward and stars.</summary>
public sealed partial class SagaMapTooltipMissionView : UiBehaviour
{
    [Bind] public partial SagaMapMissionRow? Mission { get; set; }
}
