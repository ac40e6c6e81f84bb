/*
 * Searches a sphere around the bat at intervals and outlines the players in it that are hidden
 * from the bat. FixedUpdateLoop starts each check; the overlapper then filters colliders through
 * CanBeHeard and reports them to Enter, Stay and Exit, which keep one HeardPlayer per collider in
 * _inside. Each HeardPlayer remembers what it has applied to its player and changes it only when
 * the result differs. Whatever is still applied when the bat is destroyed is withdrawn in
 * OnDestroy.
 */
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Physics;

namespace Game.Match.Animals;

/// <summary>Shows the bat's player the outlines of hidden players nearby, through bushes and walls.</summary>
/// <remarks>Runs only on that player's own client.</remarks>
public sealed partial class EcholocationController : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const string Origin = "EcholocationOrigin";

    [Field] private float _range = 9;
    [Field] private float _checkIntervalInSeconds = 0.4f;
    [Field] private Color _silhouetteColor = new(0.85f, 0.4f, 1, 0.75f);

    /// <summary>Visibility settings that show players as long as the bat hears them.</summary>
    [Field] private VisibilityConfig _visibilityConfig = null!;

    /// <summary>
    /// Holds players in range whether or not they are hidden at the moment, since Stay has to
    /// notice when one of them enters or leaves cover.
    /// </summary>
    private readonly Dictionary<Collider, HeardPlayer> _inside = [];
    private readonly SphereOverlapper _overlapper = new();
    private VisibilityController _visibility = null!;
    private int _nextCheckAtTick;

    /// <summary>
    /// The var pattern also matches null, so it is Exists that turns a missing main player into
    /// false.
    /// </summary>
    private bool IsHolder => MainPlayer?.Behaviour is var own && own.Exists() && own.SceneObject == SceneObject;

    /// <summary>
    /// The comparison includes the stored tick: with _nextCheckAtTick at 100, tick 100 still
    /// returns and the check runs at 101.
    /// </summary>
    public void FixedUpdateLoop()
    {
        // A player who has turned from this bat to somebody else hears nobody any more.
        if (Tick <= _nextCheckAtTick || (!IsHolder && _inside.Count == 0))
            return;

        _nextCheckAtTick = Tick + ToTicksFromSeconds(_checkIntervalInSeconds);
        _overlapper.Check(Transform.Position, _range, GameplayHelper.PlayerMask);
    }

    protected override void AwakeCallback()
    {
        _visibility = GetComponent<VisibilityController>()!;
        // Handed over once, so a later change of _range would alter the sphere check but not this
        // radius.
        _visibility.HearingRadius = _range;
        _nextCheckAtTick = Tick + ToTicksFromSeconds(_checkIntervalInSeconds);
        _overlapper.OnFilter += CanBeHeard;
        _overlapper.OnEnter += Enter;
        _overlapper.OnStay += Stay;
        _overlapper.OnExit += Exit;
    }

    /// <summary>
    /// No further check will report an exit, so the outlines and visibility settings are taken back
    /// here; otherwise the other players would keep them.
    /// </summary>
    protected override void OnDestroy()
    {
        foreach (var heard in _inside.Values)
            heard.Refresh(isHeard: false);

        base.OnDestroy();
    }

    /// <summary>
    /// Because IsHolder is part of the filter, nobody passes once the player has turned away from
    /// this bat. The tests for the visibility and renderer components also protect HeardPlayer,
    /// which fetches both without a null check.
    /// </summary>
    private bool CanBeHeard(Collider collider) =>
        IsHolder && collider.SceneObject != SceneObject
        && collider.GetComponent<HealthController>() is { } health && !health.IsDead()
        && collider.GetComponent<VisibilityController>() is { IsOutOfSight: false }
        && collider.GetComponent<PlayerRendererController>() is { Renderer: { } renderer } && renderer.Exists();

    private void Enter(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            var heard = _inside[collider] = new HeardPlayer(this, collider.SceneObject);
            heard.Refresh(heard.IsHidden);
        }
    }

    private void Stay(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            // Evaluates the cover again on every check, so a player who steps out of a bush within
            // range loses the outline without leaving the sphere.
            if (_inside.TryGetValue(collider, out var heard))
                heard.Refresh(heard.IsHidden);
        }
    }

    private void Exit(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            if (_inside.Remove(collider, out var heard))
                heard.Refresh(isHeard: false);
        }
    }

    /// <summary>A player near enough for the bat to hear.</summary>
    private sealed class HeardPlayer(EcholocationController ear, SceneObject player)
    {
        private readonly VisibilityController _visibility = player.GetComponent<VisibilityController>()!;
        private readonly PlayerRendererController _shown = player.GetComponent<PlayerRendererController>()!;
        private bool _isHeard;
        private bool _isLabelHidden;

        /// <summary>
        /// Being inside a building counts as hidden by itself; elsewhere the visibility check from
        /// the bat's point of view decides.
        /// </summary>
        public bool IsHidden => player.Exists() && (_shown.IsInsideBuilding || IsInvisible);

        private bool IsInvisible => _visibility.IsVisibleBy(ear._visibility) == VisibilityStatus.Invisible;

        /// <summary>
        /// Does nothing unless the state changes, so the repeated calls from Stay inject the
        /// configuration once and remove it once.
        /// </summary>
        public void Refresh(bool isHeard)
        {
            if (_isHeard == isHeard || !player.Exists())
                return;

            _isHeard = isHeard;
            if (isHeard)
                _visibility.InjectConfiguration(ear._visibilityConfig);
            else
                _visibility.RemoveConfiguration(ear._visibilityConfig.Id);

            // The visibility configuration has already been switched at this point, and only the
            // outline and the label need a renderer with a character.
            if (!_shown.Renderer.Exists() || !_shown.Renderer.Character.Exists())
                return;

            var character = _shown.Renderer.Character;

            // A player who is heard only because of a building, and is not invisible to the bat,
            // keeps the label. When isHeard is false, the label comes back in either case.
            HideLabel(isHeard && IsInvisible);
            if (isHeard)
                character.Look.AddForceXRay(Origin, ear._silhouetteColor, enableInBush: true);
            else
                character.Look.RemoveForceXRay(Origin, enableInBush: false);

            // In a building the player gets the x-ray outline alone, and in a bush the silhouette
            // colour as well. The default colour also clears the silhouette of a player who is no
            // longer heard.
            Cover(character, isHeard && !_shown.IsInsideBuilding ? ear._silhouetteColor : default);
        }

        /// <summary>Hides the name and health bar, which would reveal more than the bat can hear.</summary>
        private void HideLabel(bool isHidden)
        {
            if (_isLabelHidden == isHidden)
                return;

            _isLabelHidden = isHidden;
            _shown.Renderer!.ForceHideHudRenderer(isHidden);
        }

        private static void Cover(CharacterRenderer character, Color color)
        {
            character.Look.SetSilhouetteColor(color);
            character.Look.SetWeaponSilhouetteColor(color);
        }
    }
}
