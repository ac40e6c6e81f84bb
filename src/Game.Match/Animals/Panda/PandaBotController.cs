using System.Numerics;
using Game.Match.Bots;
using Game.Match.Inventory;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Plays the panda. It eats the bush that it hides in as soon as it is hurt, and looks for a bush when it is badly hurt.</summary>
[Plays(CharacterEnum.Panda)]
public sealed partial class PandaBotController : PlayerBotController
{
    private const float EatingHealth = 0.95f;
    private const float SearchingHealth = 0.45f;
    private const float FarthestBush = 24;
    private const float BushPrecision = 1;

    public override (Vector3 Center, float Radius) GetRandomClosestPoint() =>
        Health.CurrentHealthPercent <= SearchingHealth && Inventory.GetCooldownTimePercentLeft(InventorySlotType.Special) <= 0
        && Sight.FindBush(FarthestBush) is { } bush && IsOnSafeArea(bush) && Vector3.Distance(bush, Transform.Position) > BushPrecision
            ? (bush, BushPrecision)
            : base.GetRandomClosestPoint();

    protected override bool CheckUseSpecial() => Health.CurrentHealthPercent <= EatingHealth && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead == default ? Transform.Forward.ToVector2() : Special.Ahead, ticksWithoutAim: 5);
}
