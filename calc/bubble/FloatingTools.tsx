/*
 * Shows the floating toolbox to signed-in users and opens what they pick from it. A tool's name in
 * state opens the popup, while the quality check leads to a project's screen, by way of a sheet
 * when there are several to choose from. Both sheets close as soon as the route changes.
 */
import { router, usePathname, useSegments } from 'expo-router';
import { useState } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';
import { useMembership } from '#/shell/session/membership';
import { useAuth } from '#/shell/session/session';
import { Badge, IconSquare, Inline, Row, Rows, Sheet, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { BubbleMenu } from './BubbleMenu';
import type { ToolPopupProps } from './ToolPopup';
import { type Tool, useToolNames } from './tools';
import { useRefreshApp } from './useRefreshApp';

/** The tools that a signed-in user reaches from any screen, without leaving it. */
export function FloatingTools() {
  const { session, profile } = useAuth();
  const [area] = useSegments();
  // Needs a profile with a role as well as a session, and stays away from the auth screens. The
  // inner component is mounted after these checks, so its hooks don't run for others.
  return session && profile?.role && area !== 'auth' ? <Tools /> : null;
}

/** The bubble is there from the app's start; the code of its tools runs when the first one opens. */
function LateToolPopup(props: ToolPopupProps) {
  // `require` sits in the body so that the module is evaluated on the first render of this
  // component; later calls get the cached one. The `import` type is erased and loads nothing. A
  // normal import of the component at the top would undo this.
  const { ToolPopup }: typeof import('./ToolPopup') = require('./ToolPopup');
  return <ToolPopup {...props} />;
}

const WHICH_PROJECT = 'Quality check — kaunsa project?';

function Tools() {
  const names = useToolNames();
  const refresh = useRefreshApp();
  const { height } = useWindowDimensions();
  const { projects, isBuilder } = useMembership();
  // Null while no tool is open.
  const [tool, setTool] = useState<Tool | null>(null);
  const [picking, setPicking] = useState(false);

  // The screen that a tapped notification opens must not lie behind the sheet.
  const path = usePathname();
  const [over, setOver] = useState(path);
  // State is set during render on purpose: React starts again at once with the new values, before
  // the children are drawn, so the old sheet doesn't appear over the new screen. The comparison
  // stops it from repeating.
  if (over !== path) {
    setOver(path);
    setTool(null);
    setPicking(false);
  }

  // Quality checks are for active projects in which the user is supervisor or engineer.
  const checked = projects.filter(
    ({ status, project_role }) =>
      status === 'active' && ['supervisor', 'engineer'].includes(project_role),
  );
  // `first` decides whether the menu has the item, `second` whether the user must pick. With one
  // project the tap goes straight to its checks; with two or more the sheet opens.
  const [first, second] = checked;
  const openChecks = (id: string) => {
    // Closed by hand, because navigating to the path that is already shown changes no path and so
    // wouldn't close the sheet.
    setPicking(false);
    router.navigate(`/project/${id}/quality`);
  };
  // Spreads the tool's icon and label from `names` and adds the tap that opens it.
  const item = (name: Tool) => ({ ...names[name], onPress: () => setTool(name) });

  return (
    <>
      <BubbleMenu
        overKeypad={path === '/calculator'}
        items={[
          item('ai'),
          item('calc'),
          item('material'),
          !!first && {
            icon: 'fact_check',
            label: 'Quality check',
            onPress: () => (second ? setPicking(true) : openChecks(first.project_id)),
          },
          isBuilder && item('expense'),
          { icon: 'restart_alt', label: 'Refresh app', tone: 'primary', onPress: refresh },
        ]}
      />
      {tool && (
        <LateToolPopup
          tool={tool}
          onClose={() => setTool(null)}
          onNavigateAway={(href) => {
            // The popup goes first, for the same reason: a push to the current path wouldn't close
            // it.
            setTool(null);
            router.push(href);
          }}
        />
      )}
      {picking && (
        <Sheet
          visible
          dismissable
          label={WHICH_PROJECT}
          scrolls={false}
          onClose={() => setPicking(false)}
        >
          <Inline>
            <IconSquare icon="fact_check" />
            <Txt kind="heading">{WHICH_PROJECT}</Txt>
          </Inline>
          <ScrollView
            // With the title and the card's edges, 60 % of the window.
            style={{ maxHeight: 0.6 * height - 120 }}
            contentContainerStyle={{ padding: spacing.sm }}
          >
            <Rows>
              {checked.map(({ project_id, project_role, projects: project }) => (
                <Row
                  key={project_id}
                  title={project?.name || 'Project'}
                  end={<Badge label={project_role === 'supervisor' ? 'Supervisor' : 'Engineer'} />}
                  onPress={() => openChecks(project_id)}
                />
              ))}
            </Rows>
          </ScrollView>
        </Sheet>
      )}
    </>
  );
}
