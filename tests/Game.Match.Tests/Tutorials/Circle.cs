using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tests.Tutorials;

/// <summary>A zone that stays as it is.</summary>
public sealed partial class Circle : RedZoneController
{
    public override Vector3 Position => Vector3.Zero;

    public override float Radius => 10;

    public override void Setup(int startTick, RedZoneData data)
    {
    }
}
