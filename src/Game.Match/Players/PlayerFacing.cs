using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Players;

/// <summary>The direction in which an animal looks while its player aims.</summary>
internal sealed class PlayerFacing(PlayerRendererController player)
{
    private const float SecondsAfterAim = 0.35f;

    private Tween _stopAiming;

    /// <summary>Whether something other than the aim turns the player.</summary>
    public bool IsLocked { get; set; }

    public void Aim(Vector2 direction)
    {
        if (IsLocked || !player.Character.Exists())
            return;

        _stopAiming.Kill();
        player.Character.SetRotation(true, new Vector3(0, direction == Vector2.Zero ? 0 : Rotation.YawOf(direction.ToVector3()), 0));
    }

    /// <summary>Keeps the direction for a moment, as a shot may follow the aim.</summary>
    public void StopSoon()
    {
        if (IsLocked)
            return;

        _stopAiming.Kill();
        _stopAiming = Tween.After(SecondsAfterAim, Stop).For(player);
    }

    public void Stop()
    {
        if (!IsLocked && player.Character.Exists())
            player.Character.SetRotation(false);
    }

    public void End() => _stopAiming.Kill();
}
