using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Dashes the farther the longer the player has held the special.</summary>
/// <remarks>The press roots him, and the release costs the use. It frees him even if he cannot dash by then.</remarks>
[Starts(SkillSubCategory.ChargedDash)]
public sealed class ChargedDashSpecialGameInputSystem : SpecialGameInputSystem, ICarriesOut<SpecialUpGameInput>
{
    private const string Charging = "Rotating";

    /// <summary>By how many ticks the player may have held longer than the server saw him do so: messages travel unevenly.</summary>
    private const int MostTicksMore = 4;

    /// <summary>For how many ticks the special was held; none for the press.</summary>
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
