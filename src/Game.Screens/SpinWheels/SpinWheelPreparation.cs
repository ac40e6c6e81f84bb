/*
 * Names the wheel's template for loading ahead while the account has spin wheels enabled, and
 * otherwise gives an empty list.
 */
using Game.Account.AbTests;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.SpinWheels;

/// <summary>Loads the wheel's template and pictures ahead.</summary>
[InMenus]
internal sealed partial class SpinWheelPreparation() : Preparation(quiet: 3)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    protected override IReadOnlyList<string> Templates => Caches.Account.IsSpinWheelEnabled ? ["LiveOpsSpinWheelView"] : [];
}
