using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Lets the player dash; the longer the button was held, the farther.</summary>
/// <remarks>
/// Pressing the button locks the player's movement. Releasing it spends the use, and ends the lock even if the player can no longer dash.
/// </remarks>
[Starts(SkillSubCategory.ChargedDash)]
public sealed class ChargedDashSpecialGameInputSystem : SpecialGameInputSystem, ICarriesOut<SpecialUpGameInput>
{
    private const string Charging = "Rotating";

    /// <summary>Ticks by which a claimed charge may exceed the one that the server has measured, as latency varies.</summary>
    private const int MostTicksMore = 4;

    /// <summary>Ticks for which the button was held; null while it is being pressed.</summary>
    private short? _ticksHeld;

    public override bool PreValidate(out NetworkErrorType error)
    {
        var mayDash = base.PreValidate(out error);
        if (_ticksHeld == null)
            return mayDash;

        if (!IsServer)
            return true;

        var charge = PlayerObject.GetComponent<DashCharge>();
        _ticksHeld = (short)Math.Min(_ticksHeld.Value, (charge.Exists() ? charge.Ticks : 0) + MostTicksMore);
        if (charge.Exists())
            charge.Release();

        return mayDash;
    }

    public override void PreExecute()
    {
        if (_ticksHeld != null)
            base.PreExecute();
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (_ticksHeld is { } ticksHeld)
        {
            if (Movement.Exists())
                Movement.AddForce(StrengthOf(ticksHeld) * Direction, Special.InputTick, MovementForceType.Dash);
        }
        else if (IsServer && !PlayerObject.GetComponent<DashCharge>().Exists())
            PlayerObject.AddComponent<DashCharge>();
    }

    public override void ExecutePosNotify()
    {
        if (_ticksHeld == null)
        {
            ShowSpecial(new SpecialProperties(Charging, Duration: MathF.Round(Data.Get<short>(NetworkDataType.ChargedDashTicks) / (float)GameConstants.TicksPerSecond)));
            return;
        }

        foreach (var observer in PlayerObject.Each<ISpecial>())
            observer.StopSpecial(new SpecialProperties(Charging));
    }

    public override void Setup(SpecialGameInput input)
    {
        base.Setup(input);
        _ticksHeld = null;
    }

    public void Setup(SpecialUpGameInput input)
    {
        base.Setup(input.Special);
        _ticksHeld = input.DeltaTick;
    }

    private float StrengthOf(short ticksHeld)
    {
        var full = Data.Get<short>(NetworkDataType.ChargedDashTicks);
        var charge = full > 0 ? Math.Clamp(ticksHeld / (float)full, 0, 1) : 1;
        return float.Lerp(Data.Get<float>(NetworkDataType.DashMin), Data.Get<float>(NetworkDataType.Dash), charge);
    }
}
