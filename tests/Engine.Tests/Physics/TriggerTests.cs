/*
 * Checks which enter, stay and exit messages trigger colliders send while a physics scene is
 * stepped. A test places characters, boxes and triggers through PhysicsScene, hangs an Ear on the
 * object whose messages matter, changes something and calls Run to take steps. A change is
 * followed by at least one step before the Ear is read. Ear keeps the messages as text in order of
 * arrival, so comparing one string checks their kind, number and order together.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Physics;

public sealed class TriggerTests : IDisposable
{
    private readonly PhysicsScene _scene = new();

    public void Dispose() => _scene.Dispose();

    [Fact]
    public void BothSidesHearEnterStayAndExit()
    {
        var area = PhysicsScene.Trigger(3, 0, 1);
        var body = PhysicsScene.Character(0, 0);
        var heardByArea = area.AddComponent<Ear>();
        var heardByBody = body.AddComponent<Ear>();
        // Sixty steps of 0.1 carry the character to about 6, beyond the far border at 4.5, so the
        // exit falls within the run.
        _scene.Run(60, _ => body.Velocity = new Vector3(2, 0, 0));

        Assert.Equal("enter Character, exit Character", heardByArea.WithoutStays);
        Assert.Equal("enter Trigger, exit Trigger", heardByBody.WithoutStays);
        // The character moves from 1.5 to 4.5 units in steps of 0.1; the step of the entry does not count.
        Assert.InRange(heardByArea.Heard.Count(entry => entry == "stay Character"), 28, 30);
    }

    [Fact]
    public void CollidersOfAChildReportToTheNearestListenerAbove()
    {
        var owner = new SceneObject("Area").AddComponent<Ear>();
        foreach (var x in new[] { -1f, 1f })
        {
            // The left trigger covers -3 to 1 and the right one -1 to 3, so a character at 0
            // stands in both and the one Ear above hears two enters.
            var part = PhysicsScene.Trigger(x, 0, 2);
            part.SceneObject.SetParent(owner.SceneObject);
        }

        var body = PhysicsScene.Character(0, 0);
        _scene.Run(1);
        Assert.Equal("enter Character, enter Character", owner.WithoutStays);

        // At 3 the character is clear of the left trigger but still touches the right one, hence a
        // single exit.
        body.Transform.Position = new Vector3(3, 0, 0);
        _scene.Run(1);
        Assert.Equal("enter Character, enter Character, exit Character", owner.WithoutStays);
    }

    [Fact]
    public void SwitchingATriggerOnOrMovingItOntoSomeoneRaisesEnter()
    {
        var body = PhysicsScene.Character(0, 0);
        var area = PhysicsScene.Trigger(0, 0, 1);
        var ear = area.AddComponent<Ear>();
        area.Enabled = false;
        _scene.Run(2);
        Assert.Empty(ear.Heard);

        area.Enabled = true;
        _scene.Run(1);
        // Switching off the collider, unlike deactivating a whole object, is answered with an
        // exit.
        area.Enabled = false;
        _scene.Run(1);
        area.Enabled = true;
        // The trigger is moved off before the next step, so no step finds it switched on over the
        // character and no enter is due yet.
        area.Transform.Position = new Vector3(9, 0, 0);
        _scene.Run(2);
        area.Transform.Position = new Vector3(1, 0, 0);
        _scene.Run(1);
        Assert.Equal("enter Character, exit Character, enter Character", ear.WithoutStays);
        Assert.True(body.Exists());
    }

    [Fact]
    public void ABodyThatBecomesATriggerNoticesWhoStandsThere()
    {
        var fallen = PhysicsScene.Character(0, 0);
        var friend = PhysicsScene.Character(0.9f, 0);
        _scene.Run(1);
        // Added after the first step, so that the Ear hears nothing from the time when both were
        // solid.
        var ear = fallen.AddComponent<Ear>();
        fallen.GetComponent<Collider>()!.IsTrigger = true;
        // Solid characters this close would be pushed apart; the unchanged 0.7 below shows that a
        // trigger does not push.
        friend.Transform.Position = new Vector3(0.7f, 0, 0);
        _scene.Run(1);

        Assert.Equal("enter Character", ear.WithoutStays);
        Assert.Equal(0.7f, friend.Position.X);
    }

    [Fact]
    public void SceneryIsNoticedOnlyByTriggersThatBelongToABody()
    {
        PhysicsScene.Box(0, 0, 1, 1);
        var plain = PhysicsScene.Trigger(0, 0, 2).AddComponent<Ear>();
        var building = PhysicsScene.Trigger(0, 0, 2);
        // The kinematic body is what sets this trigger apart from the plain one, and it alone
        // makes the box count.
        building.AddComponent<Rigidbody>().IsKinematic = true;
        var ear = building.AddComponent<Ear>();
        _scene.Run(1);

        Assert.Equal("enter Trigger", plain.WithoutStays);
        Assert.Equal("enter Box, enter Trigger", ear.WithoutStays);
    }

    [Fact]
    public void WhoeverVanishesWithItsObjectLeavesWithoutAnExitAndEntersAgain()
    {
        var ear = PhysicsScene.Trigger(0, 0, 1).AddComponent<Ear>();
        var body = PhysicsScene.Character(0, 0);
        _scene.Run(1);
        body.SceneObject.SetActive(false);
        _scene.Run(1);
        body.SceneObject.SetActive(true);
        _scene.Run(1);
        body.SceneObject.DestroyNow();
        _scene.Run(1);

        Assert.Equal("enter Character, enter Character", ear.WithoutStays);
    }

    [Fact]
    public void WhoeverWentAndCameBackBetweenTwoStepsStaysOnce()
    {
        var ear = PhysicsScene.Trigger(0, 0, 1).AddComponent<Ear>();
        var body = PhysicsScene.Character(0, 0);
        _scene.Run(2);
        // No step sees the absence, yet the contact begins anew: the third step brings an enter
        // instead of a stay, and no exit.
        body.SceneObject.SetActive(false);
        body.SceneObject.SetActive(true);
        _scene.Run(2);

        Assert.Equal("enter Character, stay Character, enter Character, stay Character", string.Join(", ", ear.Heard));
    }

    private sealed class Ear : Component, ITriggerStayListener
    {
        public List<string> Heard { get; } = [];
        /// <summary>
        /// The number of stays depends on how many steps are run, so most tests compare the text
        /// without them.
        /// </summary>
        public string WithoutStays => string.Join(", ", Heard.Where(entry => !entry.StartsWith("stay")));

        public void OnTriggerEnter(Collider other) => Heard.Add("enter " + other.Name);
        public void OnTriggerExit(Collider other) => Heard.Add("exit " + other.Name);
        public void OnTriggerStay(Collider other) => Heard.Add("stay " + other.Name);
    }
}
