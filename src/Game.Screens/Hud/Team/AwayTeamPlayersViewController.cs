/*
 * Keeps arrows at the edge of the screen for team mates, pings and one announced place that lie
 * outside of it. In each frame Update rebuilds the list of occupied areas, then places team
 * arrows, ping arrows and the news arrow in this order, so that later ones can avoid earlier ones.
 * The camera, the player's blindness and the position in the viewport decide what is shown. Team
 * arrows are kept until there is no team to show, ping arrows until their pin is gone, and the
 * news arrow is reused.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Teams;
using Game.Match.Visibility;
using Game.Match.WorldHud;
using Game.Platform.Objects;

namespace Game.Screens.Hud;

/// <summary>Shows an arrow for each team mate and each ping outside of the screen, and for some seconds one to the place of an announcement.</summary>
public sealed partial class AwayTeamPlayersViewController : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial PictureCover Cover { get; }

    private const float SecondsOfNews = 8;
    private const float SecondsToPop = 0.25f;

    [Field] private TeamArrow _arrowTemplate = null!;
    [Field] private TeamArrow _newsArrowTemplate = null!;
    [Field] private TeamArrow _pingArrowTemplate = null!;

    /// <summary>
    /// Areas taken in this frame, in the units of this rectangle: first those of the cover, then
    /// those of visible arrows as they are placed.
    /// </summary>
    private readonly List<Rect> _occupied = [];
    /// <summary>
    /// Arrows by team mate. An arrow stays here, hidden, while its team mate is on the screen.
    /// </summary>
    private readonly Dictionary<SceneObject, TeamArrow> _currentAwayPlayers = [];
    private readonly List<(TeamNotificationController Ping, TeamArrow Arrow)> _pings = [];
    private TeamArrow? _newsArrow;
    private Func<Vector3?>? _findNews;
    private double _newsEnd;

    /// <summary>
    /// Updates the arrows of team mates. It relies on Update having refilled the occupied areas
    /// before.
    /// </summary>
    public void SetAwayPlayers(PlayerController localPlayer, IReadOnlyList<SceneObject> awayPlayers)
    {
        var camera = Camera.Main;
        var isBlind = IsBlind(camera, localPlayer);
        // Known arrows come first, including those of members who are no longer in the list, so
        // that these get hidden. A new arrow is created only after this loop, so its time away is
        // counted once per frame.
        foreach (var (member, arrow) in _currentAwayPlayers)
            arrow.Follow(!isBlind && IsShown(camera!, localPlayer, member));

        for (var i = 0; !isBlind && i < awayPlayers.Count; i++)
        {
            var member = awayPlayers[i];
            // The camera exists here, because IsBlind is true without one.
            if (!IsShown(camera!, localPlayer, member) || member.GetComponent<PlayerController>() is not { Profile: { } profile } mate)
                continue;

            if (!_currentAwayPlayers.TryGetValue(member, out var arrow))
            {
                _currentAwayPlayers[member] = arrow = CreateArrow(profile);
                // Starts the time away and hides the new arrow until TeamArrow's delay of 0.3
                // seconds has passed.
                arrow.Follow(isAway: true);
            }

            // A guard is never marked as dead. The health component must exist, as IsShown has
            // already required it.
            var isDead = !mate.IsGuard && member.GetComponent<HealthController>()!.IsDead();
            // The place is also updated while the arrow is still hidden, so it is right when the
            // arrow appears.
            arrow.SetPosition(camera!, localPlayer.SceneObject.FindDrawnPlace().Position, member.FindDrawnPlace().Position, isDead, CollectionsMarshal.AsSpan(_occupied));
            // A hidden arrow must not push others aside.
            if (arrow.SceneObject.ActiveSelf)
                _occupied.Add(arrow.Area);
        }
    }

    /// <summary>Points to the place of an announcement for some seconds, while it is outside of the screen.</summary>
    /// <param name="find">Returns the present position; none if it is unknown, or there is nothing left to point to.</param>
    /// <param name="picture">The picture on the arrow.</param>
    public void PointAt(Func<Vector3?> find, Sprite? picture)
    {
        // One arrow serves all announcements: a later one replaces the target and picture and
        // starts the 8 seconds anew.
        if (!_newsArrow.Exists())
            _newsArrow = _newsArrowTemplate.SceneObject.Instantiate(SceneObject).GetComponent<TeamArrow>()!;

        _newsArrow.Face = picture;
        (_findNews, _newsEnd) = (find, Runtime.Current.Time.Now + SecondsOfNews);
    }

    /// <summary>Whether a position in the viewport, where the screen reaches from 0 to 1, is so far outside that it needs an arrow.</summary>
    public static bool IsPositionAway(Vector2 viewport) => viewport.X is < -0.015f or > 1.015f || viewport.Y is < -0.065f or > 1.045f;

    protected override void Update()
    {
        _occupied.Clear();
        // The cover gives its areas as shares of this rectangle: a left border of 0.5 at a width
        // of 1000 becomes 500.
        foreach (var area in Cover.Areas)
            _occupied.Add(new Rect(area.Min * RectTransform.Size, area.Size * RectTransform.Size));

        var player = MainPlayer?.Behaviour;
        if (player.Exists() && GameCore.TeamManager is { TeamSize: > 1 } teams)
            SetAwayPlayers(player, teams.GetTeamObjects(player.NetId, strongOnly: true));
        else if (_currentAwayPlayers.Count > 0)
            Clear();

        ShowPings(player);
        if (_newsArrow.Exists())
            ShowNews(_newsArrow, player);
    }

    /// <summary>
    /// A missing camera counts as blind, so a false result also proves that the camera exists. A
    /// player without a VisibilityController is not blind.
    /// </summary>
    private static bool IsBlind([NotNullWhen(false)] Camera? camera, PlayerController player) =>
        !camera.Exists() || player.GetComponent<VisibilityController>() is { IsBlind: true };

    /// <summary>
    /// Membership is checked again because remembered arrows may belong to someone who has left the
    /// team or was destroyed. Existence is tested first, before components are read. The borders
    /// have a margin: at a viewport X of 1.01 there is no arrow, at 1.02 there is.
    /// </summary>
    private static bool IsShown(Camera camera, PlayerController localPlayer, SceneObject member) =>
        member.Exists() && member != localPlayer.SceneObject
        && GameCore.TeamManager is { } teams && teams.GetTeamObjects(localPlayer.NetId, strongOnly: true).Contains(member)
        && member.GetComponent<HealthController>() is { AwaitingRespawn: false }
        && IsPositionAway(camera.WorldToViewportPoint(member.FindDrawnPlace().Position).AsVector2());

    /// <summary>Points to what team mates have pointed out, as long as their pins stand there.</summary>
    private void ShowPings(PlayerController? player)
    {
        foreach (var pin in SceneObjectContainer.GetSceneObjectsWithTag("TeamNotification"))
        {
            // Pins are searched in every frame, so those already known are skipped, as are those
            // made by the current player. Without a player, the creator is compared with 0.
            if (pin.GetComponent<TeamNotificationController>() is { } ping && ping.CreatorNetId != (player.Exists() ? player.NetId : 0) && !_pings.Exists(shown => shown.Ping == ping))
                _pings.Add((ping, CreatePing(pin.GetComponentInChildren<TeamNotificationRendererController>()!)));
        }

        var camera = Camera.Main;
        // Runs backwards, so that removing an entry does not shift those still to be visited.
        // Newer pings thus choose their places first.
        for (var i = _pings.Count - 1; i >= 0; i--)
        {
            var (ping, arrow) = _pings[i];
            if (!ping.Exists())
            {
                arrow.SceneObject.Destroy();
                _pings.RemoveAt(i);
                continue;
            }

            var place = ping.Transform.Position;
            var isShown = player.Exists() && !IsBlind(camera, player) && IsPositionAway(camera.WorldToViewportPoint(place).AsVector2());
            arrow.SceneObject.SetActive(isShown);
            if (!isShown)
                continue;

            arrow.SetPosition(camera!, player!.SceneObject.FindDrawnPlace().Position, place, isDead: false, CollectionsMarshal.AsSpan(_occupied));
            _occupied.Add(arrow.Area);
        }
    }

    /// <summary>
    /// Takes picture and colour from the pin once, then lets the arrow grow from nothing.
    /// </summary>
    private TeamArrow CreatePing(TeamNotificationRendererController pin)
    {
        var arrow = _pingArrowTemplate.SceneObject.Instantiate(SceneObject).GetComponent<TeamArrow>()!;
        (arrow.Face, arrow.Ring) = (pin.Pin, pin.Color);
        arrow.RectTransform.LocalScale = Vector3.Zero;
        arrow.RectTransform.TweenScale(1, SecondsToPop).Ease(Ease.OutBack);
        return arrow;
    }

    /// <summary>
    /// Asks for the position in each frame, so the arrow can follow a moving target. When the time
    /// is over or no position is returned, it is only hidden, ready for the next PointAt.
    /// </summary>
    private void ShowNews(TeamArrow arrow, PlayerController? player)
    {
        var camera = Camera.Main;
        // A player who only watches cannot go there.
        var place = Runtime.Current.Time.Now < _newsEnd && player.Exists() && player.IsLocalPlayer && !IsBlind(camera, player) ? _findNews!() : null;
        // A place is only found when IsBlind was false, so the camera exists here.
        var isShown = place != null && IsPositionAway(camera!.WorldToViewportPoint(place.Value).AsVector2());
        arrow.SceneObject.SetActive(isShown);
        if (isShown)
            arrow.SetPosition(camera!, player!.SceneObject.FindDrawnPlace().Position, place!.Value, isDead: false, CollectionsMarshal.AsSpan(_occupied));
    }

    private TeamArrow CreateArrow(PlayerProfile profile)
    {
        var arrow = _arrowTemplate.SceneObject.Instantiate(SceneObject).GetComponent<TeamArrow>()!;
        arrow.Face = GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(profile.CharacterKey, profile.SkinId);
        return arrow;
    }

    private void Clear()
    {
        foreach (var arrow in _currentAwayPlayers.Values)
            arrow.SceneObject.Destroy();

        // Forgets the destroyed arrows, so that team mates get new ones, with a new delay, when a
        // team is shown again.
        _currentAwayPlayers.Clear();
    }
}
