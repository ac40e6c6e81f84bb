/*
 * Holds two small pose helpers. One tweens its object's local pose to either of two configured
 * poses when a handler is called; the other counters a character's local rotation in each update.
 */
using System.Numerics;

namespace Game.Match.Effects;

/// <summary>Moves an animal smoothly between two poses.</summary>
public sealed partial class ActiveCharacterPosition : Component
{
    private const float MoveSeconds = 0.2f;

    [Field] private Vector3 _startPosition;
    [Field] private Vector3 _startRotation;
    [Field] private Vector3 _targetPosition;
    [Field] private Vector3 _targetRotation;

    [Handler]
    public void MoveCharacter() => MoveTo(_targetPosition, _targetRotation);

    [Handler]
    public void ReturnCharacter() => MoveTo(_startPosition, _startRotation);

    private void MoveTo(Vector3 position, Vector3 rotation)
    {
        // Reads the pose at the time of the call, so a move that begins halfway between the poses
        // starts there without a jump.
        var (from, turned) = (Transform.LocalPosition, Transform.LocalRotation.ToEuler());
        Tween.Value(0, 1, MoveSeconds, share => Transform.SetLocalPose(Vector3.Lerp(from, position, share), Rotation.FromEuler(Vector3.Lerp(turned, rotation, share)))).For(this);
    }
}

/// <summary>Keeps an effect on an animal upright while the animal turns in a menu.</summary>
public sealed partial class VFXLockLobbyRotation : Behaviour
{
    [Field] private Transform _character = null!;

    /// <summary>
    /// Negated angles undo a turn about a single axis: 30 about Y is met by -30.
    /// </summary>
    protected override void Update() => Transform.LocalRotation = Rotation.FromEuler(-_character.LocalRotation.ToEuler());
}
