using Game.Match.Core;

namespace Game.Tests.Presentation;

public sealed partial class Display : BaseUIRendererBehaviour;
