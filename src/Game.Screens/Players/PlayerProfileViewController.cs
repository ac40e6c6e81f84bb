/*
 * Loads a player's profile by the id in Model and derives nearly all that the page shows from
 * Profile and the caches. Present starts Load, which fills Profile, Hero and Characters in that
 * order; a failure sets HasFailed instead, and Retry starts over. In another player's profile,
 * Choose lifts an animal out, and Lifted then decides what the copy button and the back button do.
 * CopyLoadout passes the lifted loadout to LoadoutCopy, which checks and performs the swaps.
 * Friend requests go to the server, while their state is read from the friends cache.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Clans;
using Game.Screens.Friends;
using Game.Screens.Navigation;
using Game.Screens.Reports;
using Game.Screens.Widgets;
using Protos;
using MetagamePlayerProfile = Game.Metagame.Players.MetagamePlayerProfile;

namespace Game.Screens.Players;

/// <summary>Shows the profile of any player, from anywhere: <c>Screens.Open&lt;PlayerProfileViewController&gt;(playerId)</c>.</summary>
/// <remarks>In the own profile the player can change the name. In others the player can send a friend request and copy the items of an animal.</remarks>
[Screen]
public sealed partial class PlayerProfileViewController : MenuController<PlayerProfileView, string>
{
    /// <summary>Seconds between the hero and the collection, so that each is created in a frame of its own.</summary>
    private const float Pause = 0.1f;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private partial FriendsApiService Friends { get; }
    [Dependency] private partial AnimalLooks Looks { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial PlayerRoles RoleLooks { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly ProfileCharacters _characters = new();
    private readonly LoadoutCopy _copy = new();

    /// <summary>Whether a tap on the clan opens it. Off if the player has just come from the clan.</summary>
    [Bind] public partial bool ShowsClanInfo { get; set; } = true;

    /// <summary>The shown profile; null until the server has answered.</summary>
    [Bind] public partial MetagamePlayerProfile? Profile { get; private set; }

    /// <summary>Whether the server does not know the player, or cannot be reached.</summary>
    [Bind] public partial bool HasFailed { get; private set; }

    /// <summary>The animal that the player has selected for matches.</summary>
    [Bind] public partial CharacterObject? Hero { get; private set; }

    /// <summary>The hero's weapon.</summary>
    [Bind] public SkillObject? HeroWeapon => Profile != null && Hero is var hero && hero.Exists() ? Looks.FindWeapon(Profile.Account, hero.Key) : null;

    [Bind] public partial IReadOnlyList<object> Characters { get; private set; } = [];

    /// <summary>The animal that the player has tapped.</summary>
    [Bind] public partial ProfileCharacter? Lifted { get; private set; }

    /// <summary>
    /// A retry clears HasFailed while Profile is still null, which brings the loading state back.
    /// </summary>
    [Bind] public bool IsLoading => Profile == null && !HasFailed;
    [Bind] public bool IsKnown => Profile != null;
    /// <summary>
    /// Compares ids and not profiles, so the answer is known before the server has replied.
    /// </summary>
    [Bind] public bool IsSelf => Model == Caches.PlayerCache.PublicId;

    /// <summary>
    /// The player's own name comes from the cache and thus shows at once; another player's name
    /// stays empty until the profile arrives.
    /// </summary>
    [Bind] public string Name => IsSelf ? Caches.PlayerCache.Name : Profile?.Name ?? "";
    [Bind] public bool IsSubscriber => Profile is { IsSubscriber: true };
    [Bind] public string IdText => Profile == null ? "" : Localize("user_id", Profile.DisplayId);
    [Bind] public int League => Profile?.League ?? -1;
    [Bind] public int Trophies => Profile?.Trophies ?? 0;
    [Bind] public IReadOnlyList<ProfileStatistic> Statistics => ProfileStatistic.List(Profile);
    [Bind] public Color Hue => Profile != null && _characters.FindHero(Profile) is var hero && hero.Exists() ? hero.ColorLight : Color.White;

    [Bind] public bool HasClan => Profile?.Clan is { Id.Length: > 0 };
    [Bind] public ClanBadge? ClanBadge => Profile?.Clan?.Badge;
    [Bind] public string ClanId => Profile?.Clan?.Id ?? "";
    [Bind] public string ClanTitle => HasClan ? Profile!.Clan!.Name : Localize("not_in_a_clan");
    /// <summary>
    /// HasClan is tested first because the next part dereferences Profile and Clan. A member with a
    /// null or empty rank is shown with the key for a plain member.
    /// </summary>
    [Bind, TextKey] public string ClanSubtitle => HasClan ? Profile!.ClanPlayerRank is { Length: > 0 } rank ? rank : MetagameClanConfig.Member : "not_in_a_clan_short_message";
    [Bind] public bool CanMeetClan => HasClan && ShowsClanInfo;

    [Bind] public Sprite? VipBadge => RoleLooks.GetPlayerRoleVipBadge(Vip);
    [Bind] public Sprite? CreatorBadge => RoleLooks.GetPlayerRoleContentCreatorBadge(PlayerRoles.FindContentCreator(Profile?.Roles ?? []));

    /// <summary>Invites players to rename themselves who have a generated name, or one that the server has replaced.</summary>
    [Bind] public bool ShouldRename => IsSelf && Caches.PlayerCache.ShouldChangeName;

    [Bind] public bool HasToKeepName => IsSelf && !Caches.PlayerCache.IsChangeNameAvailable;

    [Bind] public partial bool IsAsking { get; private set; }
    /// <summary>
    /// HasAsked does not block the button: a request from the other player is answered with the
    /// same button.
    /// </summary>
    [Bind] public bool CanBefriend => !IsAsking && !IsFriend && !WasAsked;
    [Bind] public PrimaryButtonType FriendType => CanBefriend ? PrimaryButtonType.Yellow : PrimaryButtonType.DisabledFadedBlue;
    /// <summary>
    /// The order matters: friendship hides any request, and a received request takes precedence
    /// over a sent one.
    /// </summary>
    [Bind, TextKey] public string FriendKey => IsFriend ? "profile_friend" : HasAsked ? "profile_accept_friend" : WasAsked ? "profile_friend_asked" : "profile_add_friend";
    [Bind] public bool CanMakeFriends => IsKnown && !IsSelf;
    [Bind] public bool CanReport => IsKnown && ReportCreationPopupViewController.CanReport(Model);

    /// <summary>
    /// Affects only the look of the button. Copy checks for obstacles again and tells the player
    /// the reason.
    /// </summary>
    [Bind] public PrimaryButtonType CopyType => Lifted is { Loadout: { } loadout } && _copy.FindObstacle(loadout) == null ? PrimaryButtonType.Blue : PrimaryButtonType.DisabledBlue;

    private PlayerRoleVIP Vip => PlayerRoles.FindVip(Profile?.Roles ?? []);
    private bool IsFriend => Caches.FriendsCache.GetFriendById(Model) != null;
    private bool HasAsked => Caches.FriendsCache.GetRequestReceivedById(Model) != null;
    /// <summary>
    /// Sent requests are looked up by the display id, which is part of the profile, so this is
    /// false until the profile has loaded.
    /// </summary>
    private bool WasAsked => Profile != null && Caches.FriendsCache.GetRequestSentByPartialId(Profile.DisplayId) != null;

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
        Load().Forget();
    }

    protected override void Dismiss()
    {
        // Undoes Present in reverse order: the exit is reported before the interaction stops, and
        // the base class comes last.
        this.ReportExit();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    protected override void OnBackPressed()
    {
        // The first press puts a lifted animal back; only the next one leaves the page.
        if (Lifted != null)
            PutBack();
        else
            base.OnBackPressed();
    }

    /// <summary>
    /// Fills the page in steps. Profile comes first, since the hero and the collection are both
    /// computed from it.
    /// </summary>
    private async Task Load()
    {
        HasFailed = false;
        try
        {
            Profile = await Client.GetMetagamePlayerProfile(Model);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            HasFailed = true;
            return;
        }

        await GameTask.Delay(Pause);
        Hero = _characters.FindHero(Profile);
        await GameTask.Delay(Pause);
        // The page may have been closed during the pauses, and the tooltip below needs the view's
        // rename button.
        if (!ViewInstance.Exists())
            return;

        Characters = _characters.List(Profile);
        if (IsSelf && Caches.PlayerCache.NameSanitized)
            TooltipView.Explain(ViewInstance.Rename, "", Localize("change_sanitized_name_tooltip"), AnchorType.Bottom);
    }

    [Handler] private void Retry() => Load().Forget();

    [Handler]
    private void ChangeName()
    {
        // The tooltip does not close by itself here, because its content hides it as soon as the
        // name may be changed again.
        if (HasToKeepName)
            TooltipView.Explain<NameRequestNotAvailableTooltipContent>(ViewInstance.Rename, static _ => { }, AnchorType.Bottom, autoClose: false);
        else
            Screens.Open<NameRequestViewController>(new NameRequest()).Forget();
    }

    [Handler] private void ExplainVip() => TooltipView.Explain(ViewInstance.Vip, Localize("player_role_vip"), Localize(PlayerRoles.GetPlayerRoleVipTextKey(Vip)), AnchorType.Bottom);

    [Handler] private void ExplainCreator() => TooltipView.Explain(ViewInstance.Creator, Localize("player_role_content_creator_default"), Localize("player_role_content_creator_description"), AnchorType.Bottom);

    [Handler] private void MeetClan() => Screens.Open<ClanInfoPopupViewController>(new ClanVisit(ClanId)).Forget();

    [Handler] private void Report() => Screens.Open<ReportCreationPopupViewController>(new Complaint(Model, "profile")).Forget();

    [Handler] private void Befriend() => MakeFriends().Forget();

    private async Task MakeFriends()
    {
        if (!CanBefriend)
            return;

        IsAsking = true;
        try
        {
            // Accepting needs just the player's id, whereas a new request is addressed by the
            // display id and so needs a loaded profile.
            await (HasAsked ? Friends.AcceptFriendRequest(Model) : Friends.CreateFriendRequest(Profile!.DisplayId));
        }
        finally
        {
            // Runs after a failure too; otherwise IsAsking would keep the button disabled.
            IsAsking = false;
        }
    }

    /// <summary>Lifts another player's animal out, whose items the player can copy.</summary>
    [Handler]
    private void Choose(ProfileCharacter animal)
    {
        // Nothing can be copied from the player's own animals, and missing ones are not lifted
        // either.
        if (IsSelf || animal.IsMissing)
            return;

        Lifted = animal;
        ViewInstance.Lift(animal);
    }

    [Handler]
    private void PutBack()
    {
        Lifted = null;
        ViewInstance.PutBack();
    }

    /// <summary>
    /// Needs a lifted animal with a loadout, as both are dereferenced without a check.
    /// </summary>
    [Handler] private void CopyLoadout() => Copy(Lifted!.Loadout!).Forget();

    private async Task Copy(DataLoadout loadout)
    {
        if (_copy.FindObstacle(loadout) is { } obstacle)
        {
            Wireframe.ShowMessage(obstacle, ToastMessageType.ForbiddenAction);
            // Only this obstacle concerns single items. FindMissing returns their positions: if
            // the second of three items is missing, the list is [1], and that item shakes.
            if (obstacle == "copy_loadout_error_missing_items")
                ViewInstance.Refuse(_copy.FindMissing(loadout));

            return;
        }

        try
        {
            // The items nod at once, without waiting for the server to confirm the swaps.
            ViewInstance.Agree();
            await _copy.Perform(loadout);
            Wireframe.ShowMessage("copy_loadout_successfully", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // Each swap is a request of its own, so some items may already have changed when this
            // message appears.
            Wireframe.ShowMessage("unknown_error", ToastMessageType.Error);
        }

        // While the swaps ran, the player may have closed the page, put the animal back or lifted
        // another one. Only the animal that was copied is put back.
        if (ViewInstance.Exists() && Lifted?.Loadout == loadout)
            PutBack();
    }

    [Sample] private static string Sample() => ProfileSamples.Id;
    [Sample] private static void Sample(PlayerAccount account) => ProfileSamples.Furnish(account);
}

/// <summary>A row of a player's statistics.</summary>
public sealed partial record ProfileStatistic([property: Bind] string Title, [property: Bind] string Value, [property: Bind] bool IsOdd)
{
    /// <summary>
    /// A null profile gives an empty list, and an empty value shows as a dash. Indices count from
    /// 0, so the second and fourth rows are the odd ones.
    /// </summary>
    public static IReadOnlyList<ProfileStatistic> List(MetagamePlayerProfile? profile) =>
        [.. (profile?.Stats ?? []).Select(static (line, index) => new ProfileStatistic(Localize(line.Key), line.Value.Length > 0 ? line.Value : "-", index % 2 == 1))];
}
