using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

/// <summary>Turns its back to enemies that have come close, and kicks.</summary>
[PlaysToMeasure(CharacterEnum.Zebra)]
internal sealed partial class ZebraMind : StrikingBotController
{
    private const float ShareOfRadius = 0.9f;

    /// <summary>Cosine of the widest angle between its back and an enemy that it kicks.</summary>
    private const float KickCosine = 0.7f;

    public override bool CanMove => !IsTurning && base.CanMove;

    protected override bool Hunts => false;

    protected override float Reach => ShareOfRadius * Special.Get<float>(NetworkDataType.Radius);

    private bool IsTurning => Special.IsReady && Special.IsTargetWithin(Reach);

    public override void FixedUpdateLoop()
    {
        base.FixedUpdateLoop();
        if (IsTurning && !Health.IsDead() && Special.ToTarget != default)
            Route.Step(-Vector2.Normalize(Special.ToTarget));
    }

    protected override bool CheckUseSpecial() =>
        IsTurning && Special.ToTarget is var way && way != default && Vector2.Dot(Transform.Forward.ToVector2(), Vector2.Normalize(way)) < -KickCosine;

    protected override void UseSpecial() => Special.Press(Transform.Forward.ToVector2(), ticksWithoutAim: 10);
}
