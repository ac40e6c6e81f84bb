using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Screens.Controls;
using Game.Screens.Hud;
using Game.Screens.Hud.Announcements;
using Game.Screens.Hud.Controls;
using Protos;

namespace Game.Screens.Tests.Hud;

public sealed class SkillControlTests
{
    [Fact]
    public void A_special_whose_aim_comes_back_is_kept()
    {
        using var match = new HudMatch();
        var stick = match.Find<WeaponJoystick>("Special");
        Assert.True(IsReady());

        var finger = new Finger(match.Runtime);
        finger.Drag(stick, default, new Vector2(120, 0), default);
        match.Wait(0.5);
        Assert.True(IsReady());

        finger.Drag(stick, default, new Vector2(120, 0));
        match.Wait(0.5);
        Assert.False(IsReady());
        Assert.Empty(match.Errors);

        bool IsReady() => match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.CanUseSkill(InventorySlotType.Special));
    }

    [Fact]
    public void An_empty_weapon_says_why_it_does_not_shoot()
    {
        using var match = new HudMatch();
        match.Ann.Side.Run(() => match.Ann.Inventory.Behaviour!.RemoveSkillInSlot(InventorySlotType.SecondWeapon));
        new Finger(match.Runtime).Tap(match.Find<WeaponJoystick>("Second weapon"));
        match.Wait(0.1);
        Assert.Equal(10, match.Find<AnnouncementsView>().CurrentAnnouncement!.Item.Priority);
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void An_empty_slot_shows_what_fits_into_it_whoever_is_followed()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        using var match = new HudMatch();
        var shown = match.Find<SkillSlotView>("First weapon").GetComponentsInChildren<Image>(includeInactive: true).First(static image => image.Name == "icon");
        var own = shown.Sprite;
        var other = match.Bots.First(bot => PictureOf(bot) != own);
        match.Ann.Side.Run(() => Runtime.Current.Find<MainPlayerHolder>()!.SetupAnyPlayer(other));
        match.Wait(0.1);
        Assert.Equal(PictureOf(other), shown.Sprite);

        Sprite? PictureOf(SceneObject player) =>
            match.Ann.Side.Run(() => GameCore.Config.SkillsConfig.GetEmptyWeaponSprite(player.GetComponent<GameInventoryController>()!.GetSupportedCategory(slot)));
    }

    /// <summary>The finger leaves while the weapon still needs a few ticks.</summary>
    [Fact]
    public void A_shot_that_comes_a_little_early_goes_off_by_itself()
    {
        const InventorySlotType slot = InventorySlotType.FirstWeapon;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        var stick = match.Find<WeaponJoystick>("First weapon");
        var finger = new Finger(match.Runtime);
        match.Ann.Side.Run(() =>
        {
            var category = inventory.GetSupportedCategory(slot);
            inventory.AddSkillInSlot(slot, GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(SkillRarity.Uncommon));
        });
        match.Wait(0.2);
        finger.Drag(stick, default, new Vector2(120, 0));
        match.Wait(0.2);
        var shots = Shots();
        while (match.Ann.Side.Run(() => inventory.RemainingTimeToUseSkill(slot)) > 7)
            match.Wait(0.05);

        finger.Drag(stick, default, new Vector2(120, 0));
        match.Wait(1);
        Assert.Equal(shots + 1, Shots());
        Assert.Empty(match.Errors);

        int Shots() => match.Ann.Side.Run(() => inventory.GetSkillUsedId(slot));
    }

    [Fact]
    public void Whoever_still_aims_when_he_wins_has_no_hint_in_the_picture()
    {
        using var match = new HudMatch();
        var finger = new Finger(match.Runtime);
        match.Ann.Side.Run(() =>
        {
            var place = Finger.CenterOf(match.Find<WeaponJoystick>("Special"));
            finger.Touch(TouchPhase.Began, place);
            finger.Touch(TouchPhase.Moved, place + new Vector2(120, 0));
        });
        match.Wait(0.3);
        Assert.NotEmpty(Hints());

        foreach (var other in (SceneObject[])[.. match.Bots, .. match.Referee.PlayersCollection.GuardsInGame])
            match.Ann.Side.Run(() => other.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageBow, true, false));

        match.Wait(1);
        Assert.Equal(HudLayout.Over, match.Find<MatchView>().Layout);
        Assert.Empty(Hints());
        Assert.Empty(match.Errors);

        MeshRenderer[] Hints() => match.Ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<SkillHintRenderer>().SelectMany(static hint => hint.GetComponentsInChildren<MeshRenderer>()).ToArray());
    }

    /// <summary>Such as flying low, here for an animal that cannot, so that nothing else ends it.</summary>
    [Fact]
    public void Whoever_walks_on_ends_a_special_that_keeps_him_in_place()
    {
        const InventorySlotType slot = InventorySlotType.Special;
        using var match = new HudMatch();
        var inventory = match.Ann.Inventory.Behaviour!;
        var flight = match.Ann.Side.Run(() =>
        {
            var data = inventory.GetSkillInSlot(slot)!.SkillData.Copy();
            data.Set((byte)SkillSubCategory.LowFlight, NetworkDataType.SubCategory);
            data.Set(true, NetworkDataType.IsCancellableByMovement);
            inventory.AddSkillInSlot(slot, new SkillProfile(data));
            inventory.UseSkillInSlot(slot, GameCore.Tick);
            return inventory.SceneObject.AddComponent<Flight>();
        });
        match.Wait(0.3);
        Assert.True(flight.IsFlying);
        new Finger(match.Runtime).Drag(match.Find<FloatingJoystick>(), new Vector2(-100, -50), new Vector2(-20, -50));
        match.Wait(0.3);
        Assert.False(flight.IsFlying);
        Assert.Empty(match.Errors);
    }

    /// <summary>He has the gems for one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_taps_without_a_med_kit_buy_one_and_a_third_uses_it_as_it_arrives(bool isUrgent)
    {
        ContentTypes.Include(typeof(MatchView).Assembly);
        using var match = OpenMatch.Dedicated();
        match.Profiles["ann"] = new GetPlayerProfileAnswer
        {
            GemBalance = 15,
            ConsumablesConfig = new ConsumablesMatchConfig { IsConsumablesHealthKitEnabled = true, HealthKitPurchaseLimit = 3, HealthKitGemsPrice = { 10 } },
        };
        var visitor = match.Announce("ann");
        var view = visitor.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("MatchView")!.Instantiate());
        visitor.Connect();
        match.Wait(4);
        match.ServerSide.Run(() => match.Referee.PlayersCollection.RealPlayersPool.Players[0].GetComponent<HealthController>()!.TakeDamage(2000, null, ChangeHealthOrigin.DamageBow, true, false));
        match.Wait(0.5);
        var button = view.GetComponentsInChildren<WeaponJoystick>().Single(static stick => stick.Name == "Med-kit");
        var price = view.GetComponentInChildren<ConsumablesPurchaseTooltipView>()!;
        Assert.Equal((PurchaseTooltipState.PriceTag, 10), (price.State, price.Price));

        var finger = new Finger(visitor.Side.Runtime);
        finger.Tap(button);
        Assert.Equal(PurchaseTooltipState.TapConfirm, price.State);
        finger.Tap(button);
        if (isUrgent)
            finger.Tap(button);

        Assert.False(view.GetComponentInChildren<AnnouncementsView>()!.CurrentAnnouncement.Exists());
        match.Wait(1);
        Assert.Equal((5, !isUrgent), (visitor.Own!.Profile!.GemBalance, visitor.Inventory.HasSkillInSlot(InventorySlotType.FirstMedKit)));
        Assert.Equal(PurchaseTooltipState.Hidden, price.State);
        Assert.Empty(match.Errors);
    }

    private sealed class Flight : Component, ICancellableSkill
    {
        public bool IsFlying { get; private set; } = true;

        public bool CanCancel() => IsFlying;

        public void Cancel() => IsFlying = false;
    }
}
