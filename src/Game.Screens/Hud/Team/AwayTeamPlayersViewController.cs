using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Screens.Hud;

/// <summary>Keeps an arrow for each team mate who is off screen.</summary>
public sealed partial class AwayTeamPlayersViewController : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>Whatever is fainter counts as invisible.</summary>
    private const float Faint = 0.05f;

    [Field] private TeamArrow _arrowTemplate = null!;

    /// <summary>What an arrow must not lie over; only what can be seen of it counts.</summary>
    [Field] private RectTransform[] _obstacles = [];

    private readonly List<Rect> _occupied = [];
    private readonly Dictionary<SceneObject, TeamArrow> _currentAwayPlayers = [];

    public void SetAwayPlayers(PlayerController localPlayer, IReadOnlyList<SceneObject> awayPlayers)
    {
        var camera = Camera.Main;
        var isBlind = !camera.Exists() || localPlayer.GetComponent<VisibilityController>() is { IsBlind: true };
        foreach (var (member, arrow) in _currentAwayPlayers)
            arrow.SceneObject.SetActive(!isBlind && IsShown(camera!, localPlayer, member));

        _occupied.Clear();
        for (var i = 0; !isBlind && i < awayPlayers.Count; i++)
        {
            var member = awayPlayers[i];
            if (!IsShown(camera!, localPlayer, member) || member.GetComponent<PlayerController>() is not { Profile: { } profile } mate)
                continue;

            if (!_currentAwayPlayers.TryGetValue(member, out var arrow))
                _currentAwayPlayers[member] = arrow = CreateArrow(profile);

            if (_occupied.Count == 0)
                FindOccupied();

            var isDead = !mate.IsGuard && member.GetComponent<HealthController>()!.IsDead();
            arrow.SetPosition(camera!, localPlayer.Transform.Position, member.Transform.Position, isDead, CollectionsMarshal.AsSpan(_occupied));
            _occupied.Add(arrow.Area);
        }
    }

    /// <summary>Whether a place of the picture, from 0 to 1, is so far outside that an arrow has to point there.</summary>
    public static bool IsPositionAway(Vector2 viewport) => viewport.X is < -0.015f or > 1.015f || viewport.Y is < -0.065f or > 1.045f;

    protected override void Update()
    {
        var player = MainPlayer?.Behaviour;
        if (player.Exists() && GameCore.TeamManager is { TeamSize: > 1 } teams)
            SetAwayPlayers(player, teams.GetTeamObjects(player.NetId, strongOnly: true));
        else if (_currentAwayPlayers.Count > 0)
            Clear();
    }

    private static bool IsShown(Camera camera, PlayerController localPlayer, SceneObject member) =>
        member.Exists() && member != localPlayer.SceneObject
        && GameCore.TeamManager is { } teams && teams.GetTeamObjects(localPlayer.NetId, strongOnly: true).Contains(member)
        && member.GetComponent<HealthController>() is { AwaitingRespawn: false }
        && IsPositionAway(camera.WorldToViewportPoint(member.Transform.Position).AsVector2());

    private void FindOccupied()
    {
        foreach (var obstacle in _obstacles)
        {
            if (obstacle.Exists() && obstacle.SceneObject.ActiveInHierarchy)
                AddVisible(obstacle, obstacle.GetComponentInParent<Canvas>()!.Camera!);
        }
    }

    /// <summary>What stands on something visible counts as a part of it.</summary>
    /// <param name="camera">That of the element's canvas, which may be another one.</param>
    private void AddVisible(RectTransform element, Camera camera)
    {
        if (!element.SceneObject.ActiveSelf || element.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: < Faint })
            return;

        if (element.GetComponent<Graphic>() is { Enabled: true, Color.A: >= Faint } and not TouchArea)
        {
            var (low, high) = (ToRoom(element.Rect.Min), ToRoom(element.Rect.Max));
            _occupied.Add(Rect.FromMinMax(Vector2.Min(low, high), Vector2.Max(low, high)));
            return;
        }

        for (var i = 0; i < element.ChildCount; i++)
        {
            if (element.GetChild(i) is RectTransform child)
                AddVisible(child, camera);
        }

        Vector2 ToRoom(Vector2 corner) => camera.WorldToViewportPoint(element.TransformPoint(new Vector3(corner, 0))).AsVector2() * RectTransform.Size;
    }

    private TeamArrow CreateArrow(PlayerProfile profile)
    {
        var arrow = _arrowTemplate.SceneObject.Instantiate(SceneObject).GetComponent<TeamArrow>()!;
        arrow.Face = GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(profile.CharacterKey);
        return arrow;
    }

    private void Clear()
    {
        foreach (var arrow in _currentAwayPlayers.Values)
            arrow.SceneObject.Destroy();

        _currentAwayPlayers.Clear();
    }
}
