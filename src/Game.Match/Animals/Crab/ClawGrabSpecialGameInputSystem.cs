/*
 * Hands the special's direction and six values from its data to the player's ClawGrabController.
 * The server does this in ExecuteLogic, after the base logic, and a client in ExecutePosNotify;
 * the opposite IsServer checks keep one process from calling Setup through both. Without that
 * controller, no claw is set up.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shoots out the crab's claw, once in each process.</summary>
[Starts(SkillSubCategory.ClawGrab)]
public sealed class ClawGrabSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer)
            Grab();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Grab();
    }

    private void Grab()
    {
        if (PlayerObject.GetComponent<ClawGrabController>() is { } claw)
        {
            claw.Setup(
                Direction,
                Data.Get<short>(NetworkDataType.Stun),
                Data.Get<float>(NetworkDataType.Range),
                Data.Get<short>(NetworkDataType.Duration),
                Data.Get<float>(NetworkDataType.Radius),
                Data.Get<bool>(NetworkDataType.SubCategory),
                Data.Get<short>(NetworkDataType.Damage));
        }
    }
}
