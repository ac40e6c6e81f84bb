/*
 * Checks how XML content becomes objects: field values, references, nested templates, events,
 * short forms and the reports on mistakes. A test writes its files, loads or instantiates one and
 * compares the result. Mistakes show up in two places: loading logs them as text, and
 * Assets.Main.Check lists them with file and line. The sample types carry the fields, handlers and
 * rules that the content refers to.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Assets;

public sealed class ContentTests : ContentFolderFixture
{
    [Fact]
    public void A_configuration_is_a_service_that_content_brings()
    {
        Write("SampleAsset.xml", """<SampleAsset count="7"/>""");
        // No test code loads the asset first; asking the runtime for the type finds the file that
        // bears its name.
        Assert.Equal(7, Runtime.Get<SampleAsset>().Count);
        Assert.Throws<InvalidOperationException>(() => Runtime.Get<OtherAsset>());
    }

    [Fact]
    public void EveryKindOfFieldIsRead()
    {
        // Gives layer 4 the name Water. Together with Default, which is bit 0, the mask read below
        // is 0b10001.
        Write("Layers.txt", "4 Water\n");
        // Other refers to Full and Full to Other, so loading must cope with a circle: each has to
        // receive the finished object of the other and be loaded just once.
        Write("Other.xml", """<SampleAsset _count="9" friend="@Full"/>""");
        Write("Door.xml", """<Template><SampleDoor width="2"/></Template>""");
        Write("Full.xml", """
            <SampleAsset name="Full" id="me" _count="7" pace="2.5" title="a, b" isOpen="true" limit="4" elements="Fire Earth" size="1 2 3"
                tint="#ff0000" turn="0 90 0" layers="Default Water" curve="0:0 1:1" colors="0:#000 1:#fff" numbers="1, 2, 3"
                points="1 2, 3 4" prices="Water: 1.5, Fire: 2" friend="@Other" friends="@Other, #me" doorTemplate="@Door" template="@Door" opener="@Door"
                range.high="5" range.inner.low="3" spot.x="4" spot.owner="#me">
              <step><WaitStep seconds="3"><next><CallStep call="x"/></next></WaitStep></step>
              <steps>
                <WaitStep id="first" seconds="1"/>
                <CallStep call="jump" next="#first"/>
              </steps>
              <tickets><item id="7"/><item id="7"/></tickets>
              <plans>
                <item key="b"><WaitStep seconds="2"/></item>
                <item key="a"/>
              </plans>
            </SampleAsset>
            """);

        var full = Assets.Load<SampleAsset>("Full");
        Assert.Empty(Logged);
        Assert.NotNull(full);
        // The attributes _count and pace fill Count and Velocity, so a field's name in the content
        // can differ from its property. The comma in the title does not split it, as it does in a
        // list.
        Assert.Equal((7, 2.5f, "a, b", true, 4), (full.Count, full.Velocity, full.Title, full.IsOpen, full.Limit));
        Assert.Equal(Element.Fire | Element.Earth, full.Elements);
        Assert.Equal(new Vector3(1, 2, 3), full.Size);
        Assert.Equal(new Color(1, 0, 0), full.Tint);
        // A turn of 90 degrees about Y takes the Z axis to the X axis. The result is compared by
        // distance because of rounding.
        Assert.True(Vector3.Distance(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, full.Turn)) < 1e-5f);
        Assert.Equal(0b10001, full.Layers.Bits);
        Assert.Equal(0.5f, full.Curve.Evaluate(0.5f));
        Assert.Equal(0.5f, full.Colors!.Evaluate(0.5f).G);
        Assert.Equal([1, 2, 3], full.Numbers);
        Assert.Equal([new Vector2(1, 2), new Vector2(3, 4)], full.Points);
        // The pairs keep the order of the text, Water before Fire, as do the keys of Plans below.
        Assert.Equal([(Element.Water, 1.5f), (Element.Fire, 2f)], full.Prices.Select(static pair => (pair.Key, pair.Value)));
        Assert.Equal(3, Assert.IsType<WaitStep>(full.Step).Seconds);
        Assert.IsType<CallStep>(full.Step.Next);
        Assert.Equal([typeof(WaitStep), typeof(CallStep)], full.Steps.Select(static step => step.GetType()));
        // The reference #first must lead to the very step in the list, not to a copy of it.
        Assert.Same(full.Steps[0], full.Steps[1].Next);
        // Within tickets, id is a field of the item and no name for references, so the same number
        // may occur twice.
        Assert.Equal([7, 7], full.Tickets.Select(static ticket => ticket.Id));
        Assert.Equal(["b", "a"], full.Plans.Keys);
        Assert.Equal(2, Assert.IsType<WaitStep>(Assert.Single(full.Plans["b"])).Seconds);
        // Only High and Inner.Low are written. Low stays 0, and the dotted path range.inner.low
        // brings the inner range into being.
        Assert.Equal((0f, 5f, 3f), (full.Range.Low, full.Range.High, full.Range.Inner!.Low));
        Assert.Equal(4, full.Spot.X);
        Assert.Same(full, full.Spot.Owner);
        Assert.Same(full, full.Friend!.Friend);
        Assert.Equal([full.Friend, full], full.Friends);
        Assert.Equal(2, full.DoorTemplate!.Width);
        Assert.Same(full.DoorTemplate, full.Opener);
        Assert.Same(full.Template, full.DoorTemplate.SceneObject);
        Assert.Equal((1, 1), (full.Loads, full.Friend.Loads));
    }

    [Fact]
    public void TemplatesNestAndOverrideWhatTheyUse()
    {
        // The handlers and references in this template have to point into each copy made of it,
        // not back to the template.
        Write("Door.xml", """
            <Template tag="Door" position="0 1 0">
              <SampleDoor width="2" handle="#handle" onOpen="Knock(2)" onKnock="#inner.Knock; Open"/>
              <Object name="Handle" id="handle" position="1 0 0"/>
              <Object name="Inner" id="inner" active="false"><SampleDoor width="0.5"/></Object>
            </Template>
            """);
        // Front changes its copy in three ways: the SampleDoor and Handle elements match what the
        // template has and alter it, while Sign matches nothing and is added.
        Write("House.xml", """
            <Template>
              <Object name="Front" id="front" template="@Door" rotation="0 90 0">
                <SampleDoor width="3" other="#front/Inner"/>
                <Object name="Handle" position="2 0 0"/>
                <Object name="Sign" layer="5"/>
              </Object>
              <Object name="Back" template="@Door"/>
            </Template>
            """);

        // Works on a copy, so that the last assertion can check that the door template itself was
        // left alone.
        var house = Assets.Load<SceneObject>("House")!.Instantiate();
        Assert.Empty(Logged);
        var front = house.Transform.Find("Front")!.GetComponent<SampleDoor>()!;
        var back = house.Transform.Find("Back")!.GetComponent<SampleDoor>()!;
        Assert.Equal((3f, 2f), (front.Width, back.Width));
        Assert.Equal("Door", front.Tag);
        // Handle and Inner come from the template and Sign from the house, which makes three; a
        // Handle that was added instead of matched would make four.
        Assert.Equal(3, front.Transform.ChildCount);
        Assert.Same(front.Transform.Find("Handle")!.SceneObject, front.Handle);
        Assert.Equal(new Vector3(2, 0, 0), front.Handle!.Transform.LocalPosition);
        Assert.Equal(5, front.Transform.Find("Sign")!.Layer);
        Assert.Same(front.Transform.Find("Inner")!.GetComponent<SampleDoor>(), front.Other);
        Assert.False(front.Other!.SceneObject.ActiveSelf);

        front.OnOpen.Invoke();
        front.OnKnock.Invoke(5);
        // OnOpen calls Knock(2) on the front door itself. OnKnock hands its 5 to the inner door
        // and then calls Open, which makes 2 knocks, 1 opening and 5 inner knocks.
        Assert.Equal((2, 1, 5), (front.Knocks, front.Opened, front.Other.Knocks));
        // The back door comes from the same template but must hear nothing of the front door's
        // events.
        Assert.Equal((0, 0), (back.Knocks, back.Opened));
        Assert.Equal(1, Assets.Load<SampleDoor>("Door")!.Transform.LocalPosition.Y);
    }

    [Fact]
    public void EventsHandOverTwoValues()
    {
        // Visit takes both values of the event, while Open takes none and is called all the same.
        Write("Door.xml", """
            <Template>
              <SampleDoor onVisit="#inner.Visit; Open"/>
              <Object id="inner"><SampleDoor/></Object>
            </Template>
            """);
        var door = Assets.Load<SceneObject>("Door")!.Instantiate().GetComponent<SampleDoor>()!;
        var inner = door.Transform.GetChild(0).GetComponent<SampleDoor>()!;
        var heard = 0;
        // The listener notes the number only if the second value is the door itself, so a single
        // figure checks both values.
        door.OnVisit.Add((times, from) => heard = from == door ? times : 0);
        door.OnVisit.Invoke(3, door);
        Assert.Equal((3, door, 1, 3), (inner.Knocks, inner.Visitor, door.Opened, heard));
    }

    [Fact]
    public void PrivateRecordsAndGenericBasesAreReadAndCopied()
    {
        // The second spare is empty and keeps its defaults. The values are read from an
        // instantiated copy, so they must survive copying as well as loading.
        Write("Chest.xml", "<Template><SampleChest items=\"a, b\" lock.code=\"4\"><spares><item code=\"3\"/><item/></spares></SampleChest></Template>");
        var chest = Assets.Load<SceneObject>("Chest")!.Instantiate().GetComponent<SampleChest>()!;
        Assert.Equal(8, chest.Codes);
        Assert.Equal(["a", "b"], chest.Items);
    }

    [Fact]
    public void BuildersTurnShortFormsIntoObjects()
    {
        // The one element SampleGate stands for an object with a SampleDoor: width and onOpen go
        // to the door, position to the object, and mirror becomes the door's Other. The element
        // inside becomes a child.
        Write("Gate.xml", """
            <Template>
              <SampleGate name="Left" width="3" onOpen="Open" position="1 0 0" mirror="#right"><Object name="Lamp"/></SampleGate>
              <SampleGate name="Right" id="right"/>
            </Template>
            """);
        Write("Wrong.xml", "<Template>\n<SampleGate height=\"3\"/></Template>");
        var gate = Assets.Load<SceneObject>("Gate")!.Transform.GetChild(0);
        var door = gate.GetComponent<SampleDoor>()!;
        Assert.Equal((3f, 1f), (door.Width, gate.LocalPosition.X));
        Assert.Same(gate.Parent!.GetChild(1).GetComponent<SampleDoor>(), door.Other);
        Assert.Equal("Lamp", gate.GetChild(0).Name);
        // The single problem also shows that Gate.xml has none. An attribute the builder does not
        // know is reported under the element's own name and line.
        Assert.Equal("Wrong.xml(2): <SampleGate> has no attribute \"height\".", Assert.Single(Assets.Main.Check()).ToString());
    }

    [Theory]
    [InlineData("<SampleAsset>\n<!-- --><Title>", 2, "")]
    [InlineData("<Nonsense/>", 1, "Unknown element <Nonsense>.")]
    [InlineData("<WaitStep/>", 1, "<WaitStep> is not an asset.")]
    [InlineData("<SampleAsset name=\"Other\"/>", 1, "The asset is named \"Other\", but its file \"Broken\".")]
    [InlineData("<SampleAsset\n titel=\"x\"/>", 2, "SampleAsset has no field \"titel\"; did you mean \"title\"?")]
    [InlineData("<SampleAsset loads=\"1\"/>", 1, "SampleAsset has no field \"loads\".")]
    [InlineData("<SampleAsset\n\n _count=\"1.5\"/>", 3, "_count: \"1.5\" is not a whole number.")]
    [InlineData("<SampleAsset speed=\"1,5\"/>", 1, "speed: \"1,5\" is not a number.")]
    [InlineData("<SampleAsset isOpen=\"yes\"/>", 1, "isOpen: \"yes\" is not true or false.")]
    [InlineData("<SampleAsset elements=\"Air\"/>", 1, "elements: \"Air\" is not one of None, Fire, Water, Earth.")]
    [InlineData("<SampleAsset size=\"1 2\"/>", 1, "size: \"1 2\" is not three numbers, such as 1 2 3.")]
    [InlineData("<SampleAsset layers=\"Lava\"/>", 1, "layers: \"Lava\" names a layer that is not in Layers.txt.")]
    [InlineData("<SampleAsset prices=\"Fire: 1, Fire: 2\"/>", 1, "prices: the key \"Fire\" is given twice.")]
    [InlineData("<SampleAsset friend=\"@Nobody\"/>", 1, "There is no asset \"Nobody\".")]
    [InlineData("<SampleAsset friend=\"Nobody\"/>", 1, "friend: \"Nobody\" refers to nothing; write @Name for an asset or #id for an object of this file.")]
    [InlineData("<SampleAsset friend=\"@Door\"/>", 1, "The asset \"Door\" is no SampleAsset.")]
    [InlineData("<SampleAsset friend=\"#x\"/>", 1, "Nothing in this file has the id \"x\".")]
    [InlineData("<SampleAsset step=\"x\"/>", 1, "step: a SampleStep is written as an element, not as an attribute.")]
    [InlineData("<SampleAsset><steps>\n<SampleDoor/></steps></SampleAsset>", 2, "<SampleDoor> is not a SampleStep.")]
    [InlineData("<SampleAsset><step seconds=\"1\"/></SampleAsset>", 1, "step: name the kind of SampleStep in an element of its own.")]
    [InlineData("<SampleAsset>\n<SampleDoor/></SampleAsset>", 2, "Unknown element <SampleDoor> in <SampleAsset>.")]
    [InlineData("<Template><String/></Template>", 1, "Unknown element <String>.")]
    [InlineData("<Template><Objcet/></Template>", 1, "Unknown element <Objcet>; did you mean \"Object\"?")]
    [InlineData("<Template><SampleAsset/></Template>", 1, "<SampleAsset> is not a component.")]
    [InlineData("<Template>\n<SampleDoor onOpen=\"Close\"/></Template>", 2, "No handler \"Close\" for \"Close\".")]
    [InlineData("<Template><SampleDoor onOpen=\"Knock\"/></Template>", 1, "Knock needs a Int32, which this event does not give.")]
    [InlineData("<Template><SampleDoor onKnock=\"Visit\"/></Template>", 1, "Visit needs a ValueTuple of Int32, SampleDoor, which this event does not give.")]
    [InlineData("<Template><SampleDoor onOpen=\"Open(3)\"/></Template>", 1, "Open takes no argument.")]
    [InlineData("<Template>\n<SampleDoor width=\"-1\"/></Template>", 2, "Width: A door is wider than nothing.")]
    [InlineData("<Template layer=\"Lava\"/>", 1, "There is no layer \"Lava\".")]
    [InlineData("<Template><Object id=\"a\"/>\n<Object id=\"a\"/></Template>", 2, "The id \"a\" is given twice.")]
    [InlineData("<Template>\n<Object template=\"@Broken\"/></Template>", 2, "The template \"Broken\" uses itself.")]
    [InlineData("<SampleAsset\n basedOn=\"@Broken\"/>", 2, "The template \"Broken\" uses itself.")]
    [InlineData("<Model>\n<Ball at=\"0 1 0\" size=\"0.1\" bone=\"Nose\" color=\"#fff\"/></Model>", 2, "there is no bone \"Nose\".")]
    [InlineData("<AudioBank><cues><item name=\"Ring\" play=\"Bell\"/></cues></AudioBank>", 1, "Ring plays \"Bell\", and the bank has no such sound.")]
    [InlineData("<AudioBank><sounds><Song name=\"Jig\"><instruments><item name=\"bell\"/></instruments><tracks><item instrument=\"bell\" notes=\"C4 H4\"/></tracks></Song></sounds></AudioBank>", 1, "The song Jig has a note \"H4\"; notes are written C4, F#4 or Bb4.")]
    public void MistakesNameFileAndLine(string text, int line, string problem)
    {
        Write("Door.xml", "<Template><SampleDoor/></Template>");
        Write("Broken.xml", text);
        Assert.Null(Assets.Load<EngineObject>("Broken"));
        var found = Assert.Single(Assets.Main.Check());
        Assert.Equal(("Broken.xml", line), (found.File, found.Line));
        // An empty message means that only file and line are compared, as for the text that is not
        // well-formed XML.
        if (problem.Length > 0)
            Assert.Equal(problem, found.Text);

        // Load and Check must agree on the wording, and checking after loading must not log the
        // mistake a second time.
        Assert.Equal(found.ToString(), Assert.Single(Logged));
    }

    [Fact]
    public void AnAssetStartsFromAnotherAndLeavesItAsItWas()
    {
        // Later stands before the asset it is based on, so the order in the file must not matter.
        // It takes over the title and replaces the speed.
        Write("Many.set.xml", """<Assets><SampleAsset name="Later" basedOn="@First" speed="3"/><SampleAsset name="First" title="Both" speed="2"/></Assets>""");
        var (first, later) = (Assets.Load<SampleAsset>("First")!, Assets.Load<SampleAsset>("Later")!);
        Assert.Equal(("Both", 2f, "Both", 3f), (first.Title, first.Velocity, later.Title, later.Velocity));
        // Starting from First must not count as another load, neither for First nor for Later.
        Assert.Equal((1, 1), (first.Loads, later.Loads));
    }

    /// <summary>
    /// The file holds nothing but these few characters, so the decision rests on the signature
    /// alone. A file that is refused, the empty one included, must also appear in Check.
    /// </summary>
    [Theory]
    [InlineData("\0\u0001\0\0", true)]
    [InlineData("OTTO", true)]
    [InlineData("ttcf", true)]
    [InlineData("wOFF", false)]
    [InlineData("wOF2", false)]
    [InlineData("", false)]
    public void Only_fonts_that_every_system_reads_are_taken(string signature, bool isTaken)
    {
        Write("Comic.ttf", signature);
        Assert.Equal(isTaken, Assets.Load<FontData>("Comic").Exists());
        Assert.Equal(isTaken, Assets.Main.Check().Count == 0);
    }

    [Fact]
    public void AllMistakesOfAFileAreReportedAtOnce()
    {
        // Puts one mistake on each of four lines: a bad number, an unknown asset, an unknown
        // element and a misspelt field in a nested step.
        Write("Broken.xml", "<SampleAsset _count=\"x\"\n friend=\"@Nobody\">\n<wrong/>\n<steps><WaitStep second=\"1\"/></steps>\n</SampleAsset>");
        Write("User.xml", "<SampleAsset friend=\"@Broken\"/>");
        Assert.Null(Assets.Load<SampleAsset>("User"));
        // User.xml cannot be loaded either, but it is not listed: only the file with the mistakes
        // is named, not the one referring to it.
        Assert.Equal(
            [("Broken.xml", 1), ("Broken.xml", 2), ("Broken.xml", 3), ("Broken.xml", 4)],
            Assets.Main.Check().Select(static problem => (problem.File, problem.Line)));
    }

    /// <summary>
    /// No test here writes content for this type, so asking the runtime for it has to throw.
    /// </summary>
    private sealed class OtherAsset : DataAsset;
}
