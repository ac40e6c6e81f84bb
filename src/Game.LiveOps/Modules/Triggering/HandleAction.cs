using Protos;

namespace Game.LiveOps.Modules;

/// <summary>An action that the triggering service requests.</summary>
public sealed class HandleAction(MetagamePush push) : AActionBase(push.Payload, (ActionType)push.Type, push.TraceId, push.ContentId);
