using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Players;

/// <summary>The direction in which an animal looks while its player aims.</summary>
internal sealed class PlayerFacing(PlayerRendererController player)
{
    private const float SecondsAfterAim = 0.35f;

    private Tween _stopAiming;
    private bool _isShooting;

    /// <summary>Whether something other than the aim turns the player.</summary>
    public bool IsLocked { get; set; }

    public void Aim(Vector2 direction)
    {
        if (!IsLocked)
            Turn(direction);
    }

    /// <summary>Turns the animal to a shot for a moment, even if its player has not aimed, or an earlier attack still locks another direction.</summary>
    public void Shoot(Vector2 direction)
    {
        Turn(direction);
        _isShooting = true;
        EndSoon();
    }

    /// <summary>Keeps the direction for a moment, as a shot may follow the aim.</summary>
    public void StopSoon()
    {
        if (!IsLocked)
            EndSoon();
    }

    public void Stop()
    {
        if (!IsLocked && !_isShooting && player.Character.Exists())
            player.Character.SetRotation(false);
    }

    public void End()
    {
        _stopAiming.Kill();
        _isShooting = false;
    }

    /// <summary>Lets the animal look ahead at once, whatever has turned it.</summary>
    public void Release()
    {
        End();
        IsLocked = false;
        Stop();
    }

    private void EndSoon()
    {
        _stopAiming.Kill();
        _stopAiming = Tween.After(SecondsAfterAim, Finish).For(player);

        void Finish()
        {
            _isShooting = false;
            Stop();
        }
    }

    private void Turn(Vector2 direction)
    {
        if (!player.Character.Exists())
            return;

        End();
        player.Character.SetRotation(true, new Vector3(0, direction == Vector2.Zero ? 0 : Rotation.YawOf(direction.ToVector3()), 0));
    }
}
