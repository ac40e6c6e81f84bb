using System.Numerics;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Points at the nearest weapon for as long as a beginner has none. The lion does so in the matches before, and says it as well.</summary>
public sealed partial class FirstWeaponPointers : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>Whoever has played so many knows what to do first.</summary>
    private const int MatchesToLearn = 10;

    private const double SecondsBetweenLooks = 0.3;

    private static readonly InventorySlotType[] Hands = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    /// <summary>Knows which ones are worth it.</summary>
    [Field] private CollectWeaponsTutorialContextualTip _tip = null!;

    private DropPointers? _pointers;
    private double _nextLook;

    private static bool IsForBeginners =>
        GameCore.MatchReferee is { State: MatchState.Running } && !GameCore.Instance!.RefereeHolder.MatchType.IsTutorialMatch() && PlayerPreferences.NumberOfMatchesPlayed < MatchesToLearn;

    protected override void Update()
    {
        var now = Runtime.Current.Time.Now;
        if (now < _nextLook)
            return;

        _nextLook = now + SecondsBetweenLooks;
        var player = MainPlayer is { InventoryHolder: { IsLocal: true, Behaviour: var inventory } } && inventory.Exists() && !Array.Exists(Hands, inventory.HasSkillInSlot) && IsForBeginners ? MainPlayer.Behaviour : null;
        if (!player.Exists())
        {
            _pointers?.PointAt([]);
            return;
        }

        // A copy, because it remembers whom it helps.
        if (_pointers == null)
            (_pointers, _tip) = (new DropPointers(GetComponentInParent<GameplayView>()!), _tip.Copy());

        var (place, fire) = (player.Transform.Position, GameCore.Instance!.RedZoneHolder);
        _tip.Setup(player.SceneObject, fire);
        _pointers.PointAt(_tip.Targets.Where(weapon => fire.IsPositionSafe(weapon.Transform.Position)).OrderBy(weapon => Vector3.DistanceSquared(weapon.Transform.Position, place)).Take(1));
    }

    protected override void OnDisable()
    {
        _pointers?.PointAt([]);
        base.OnDisable();
    }
}
