/*
 * Keeps a player's way of moving as state that the callbacks for lakes, flight, jumps and quick
 * immunity set. Status holds one place at a time, while the flags for jump, immunity and water
 * stand beside it. Flight overwrites Status but leaves IsInWater alone, so the landing can read
 * that flag.
 */
using Game.Match.Arena;
using Game.Match.Specials;

namespace Game.Match.Players;

/// <summary>Tracks whether a player moves on land, in water or in the air.</summary>
[Reusable]
public partial class PlayerStatusController : Behaviour, ILake, IFly, IJumpObstacles, IQuickImmunity
{
    public PlayerStatus Status { get; set; }

    public bool IsJumping { get; set; }

    public bool IsInQuickImmunity { get; set; }

    public bool IsInWater { get; set; }

    public void StartSwimming() => (Status, IsInWater) = (PlayerStatus.OnWater, true);

    public void StopSwimming() => (Status, IsInWater) = (PlayerStatus.Ground, false);

    public void StartUnderWater() => (Status, IsInWater) = (PlayerStatus.UnderWater, true);

    public void StopUnderWater(bool isGoingToGround) =>
        (Status, IsInWater) = (isGoingToGround ? PlayerStatus.Ground : PlayerStatus.OnWater, false);

    public void OnStartFly() => Status = PlayerStatus.Flying;

    /// <summary>
    /// A flight that began in UnderWater ends in OnWater, as the flag does not tell the depth.
    /// </summary>
    public void OnEndFly() => Status = IsInWater ? PlayerStatus.OnWater : PlayerStatus.Ground;

    public void OnStartJump() => IsJumping = true;

    public void OnEndJump() => IsJumping = false;

    public void OnStartQuickImmunity() => IsInQuickImmunity = true;

    public void OnEndQuickImmunity() => IsInQuickImmunity = false;
}
