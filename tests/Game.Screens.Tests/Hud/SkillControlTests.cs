using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Tests.Flow;
using Game.Screens.Controls;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

public sealed class SkillControlTests
{
    [Fact]
    public void A_special_whose_aim_comes_back_is_kept()
    {
        ContentTypes.Include(typeof(MatchView).Assembly);
        var (match, player) = OpenMatch.Hosted("ann");
        using var open = match;
        var runtime = player.Side.Runtime;
        var stick = player.Side.Run(() => runtime.Get<AssetDatabase>().Load<SceneObject>("MatchView")!.Instantiate().GetComponentsInChildren<WeaponJoystick>().Single(static stick => stick.Name == "Special"));
        match.Wait(1);
        Assert.True(IsReady());

        var finger = new Finger(runtime);
        finger.Drag(stick, default, new Vector2(120, 0), default);
        match.Wait(0.5);
        Assert.True(IsReady());

        finger.Drag(stick, default, new Vector2(120, 0));
        match.Wait(0.5);
        Assert.False(IsReady());
        Assert.Empty(match.Errors);

        bool IsReady() => player.Side.Run(() => player.Inventory.Behaviour!.CanUseSkill(InventorySlotType.Special));
    }
}
