/*
 * Tests which players an AreaSkillController counts as inside its area, and when it reports them
 * and its own end. Spawn creates a carrier and subscribes to its four events, which write into
 * _heard; Open then starts the area on the server, and the ticks of the match make it look for
 * players. The subscriptions must come before Open, or the first entries would be lost.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Specials;
using Game.Match.Tests.Health;

namespace Game.Match.Tests.Specials;

public sealed class AreaSkillTests : IDisposable
{
    /// <summary>
    /// Ink names no side and reaches both mate and foe. A flag for allies or enemies narrows the
    /// area to that side, and invincible players count only with affectWhenInvincible. Only the
    /// InkCarrier has an Audience that can be asked what its client saw.
    /// </summary>
    private const string Carriers = """
        <AreaSkillProperties name="Ink" stopWhenDie="true"/>
        <AreaSkillProperties name="Balm" affectAllies="true"/>
        <AreaSkillProperties name="Smoke" selfInflicted="true" affectWhenInvincible="true" affectEnemies="true"/>
        <Template name="InkCarrier" template="@Hero"><PlayerStatusController/><Audience/><AreaSkillController areaSkillProperties="@Ink"/></Template>
        <Template name="BalmCarrier" template="@Hero"><AreaSkillController areaSkillProperties="@Balm"/></Template>
        <Template name="SmokeCarrier" template="@Hero"><AreaSkillController areaSkillProperties="@Smoke"/></Template>
        """;

    private readonly HealthWorld _world = new(clients: 1, more: Carriers);
    private readonly List<string> _heard = [];

    [Fact]
    public void Who_comes_stays_and_goes_is_told_at_every_other_tick()
    {
        var area = Spawn("InkCarrier");
        var guest = _world.Spawn(position: new Vector3(5, 0, 0));
        Open(area, new SpecialProperties("Ink", Duration: 1, Radius: 2, Position: new Vector3(5, 0, 0)));
        // The area looks at every second tick, so 9 ticks hold four looks: one that finds the
        // guest and three that find it still there.
        _world.Match.Ticks(9);
        Assert.Equal(["enters", "stays", "stays", "stays"], _heard);

        // The guest is now 4 from the centre, outside the radius of 2. After the next 12 ticks, 23
        // have passed, more than the 20 of the one second, so the area ends by itself and reports
        // False.
        _world.Server.Run(() => guest.Transform.Position = new Vector3(9, 0, 0));
        _world.Match.Ticks(2);
        Assert.Equal("leaves", _heard[^1]);

        _world.Match.Ticks(12);
        Assert.Equal("over False", _heard[^1]);
        Assert.Equal("+Ink, -Ink", _world.Match.Clients[0].Find(area).GetComponent<Audience>()!.Read());
    }

    [Theory]
    [InlineData("InkCarrier", "mate, foe")]
    [InlineData("BalmCarrier", "mate")]
    [InlineData("SmokeCarrier", "foe, invincible")]
    public void Only_those_whom_it_concerns_count(string carrier, string expected)
    {
        var area = Spawn(carrier);
        // The names are later joined in the order of these entries, which the expected texts
        // follow. The fallen player is in none of them.
        var others = new Dictionary<string, HealthController> { ["mate"] = _world.Spawn(), ["foe"] = _world.Spawn(), ["invincible"] = _world.Spawn(), ["fallen"] = _world.Spawn() };
        _world.Team(2, area.GetComponent<HealthController>()!, others["mate"]);
        _world.Server.Run(() => others["invincible"].SetInvincible(true));
        _world.Hurt(others["fallen"], 500);
        Open(area, new SpecialProperties("Area", Duration: 1, Radius: 2, PlayerNetId: area.NetId));
        _world.Match.Ticks(4);
        Assert.Equal(expected, _world.Server.Run(() => string.Join(", ", others.Where(other => area.GetCurrentCollidersInArea()!.Any(collider => collider.SceneObject == other.Value.SceneObject)).Select(static other => other.Key))));
    }

    [Theory]
    [InlineData(1, "enters")]
    [InlineData(0, "enters, over True")]
    public void A_fall_ends_it_only_once_it_is_open(float travelTime, string expected)
    {
        var area = Spawn("InkCarrier");
        _world.Spawn(position: new Vector3(5, 0, 0));
        // Five seconds are 100 ticks, more than the 24 that run here, so an end can only come from
        // the fall. With a travel time of 20 ticks, the fall comes before the area opens, and it
        // still opens.
        Open(area, new SpecialProperties("Ink", Duration: 5, Radius: 2, TravelTime: travelTime, Position: new Vector3(5, 0, 0)));
        _world.Match.Ticks(4);
        _world.Server.Run(() => area.OnFall());
        _world.Match.Ticks(20);
        Assert.Equal(expected, string.Join(", ", _heard.Distinct().Where(static told => told != "stays")));
    }

    public void Dispose() => _world.Dispose();

    private AreaSkillController Spawn(string carrier)
    {
        var area = _world.Spawn(carrier).GetComponent<AreaSkillController>()!;
        _world.Server.Run(() =>
        {
            area.InitAuraSkillController();
            area.OnApplySkill += collider =>
            {
                _heard.Add("enters");
                area.CollidersAffectedByArea.Add(collider, new AffectedPlayer { PlayerController = collider.GetComponent<PlayerController>() });
            };
            area.OnStaySkill += _ => _heard.Add("stays");
            area.OnExitAreaSkill += _ => _heard.Add("leaves");
            area.OnStopAreaSkill += isDown => _heard.Add($"over {isDown}");
        });
        return area;
    }

    private void Open(AreaSkillController area, SpecialProperties properties) => _world.Server.Run(() => area.StartAreaSkill(properties, 0, -1));
}
