using System.Numerics;
using Game.Match.Input;

namespace Game.Match.Weapons;

/// <summary>Turns a character in the direction in which its player will fire a burst.</summary>
[CarriesOut(InputType.AimShoot)]
public sealed class AimShootGameInputSystem : AimGameInputSystem, ICarriesOut<AimShootGameInput>
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return !Health.IsDead() && Input.AimDir != Vector2.Zero && Inventory.CanAimSkill(Input.SlotType);
    }

    public void Setup(AimShootGameInput input) => Setup(input.Aim);
}
